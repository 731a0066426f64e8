#include "local_services/ContentFiles.h"

#include "engine/files/Files.h"

#include <httplib.h>

namespace {
void SendFile(const std::string& path, httplib::Response& response)
{
    if (const auto bytes = Files::Read(path))
        response.set_content(*bytes, "application/octet-stream");
    else
        response.status = 404;
}
}

void ServeContent(httplib::Server& server, const std::string& folder, const std::string& upgrades)
{
    auto sendNamed = [folder](const httplib::Request& request, httplib::Response& response) {
        const std::string name = request.matches[1];
        if (Files::IsSafeName(name))
            SendFile(folder + "/" + name, response);
        else
            response.status = 404;
    };
    server.Get("/(?:upgrade|upgradetest)/android/upgrade_config.json",
        [upgrades](const auto&, httplib::Response& response) { SendFile(upgrades, response); });
    server.Get("/(?:upgrade|upgradetest)/android/(.+)", sendNamed);
    server.Get("/(?:release|test)/android/[0-9]+/(.+)", sendNamed);
    server.Get("/ping",
        [](const auto&, httplib::Response& response) { response.set_content("pong", "text/plain"); });
}
