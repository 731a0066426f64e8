#include "local_services/PlayerServices.h"

#include "engine/core/JsonRecords.h"
#include "engine/files/Files.h"

#include <httplib.h>

void ServePlayers(httplib::Server& server, const std::string& country, const std::string& settings)
{
    server.Get("/json", [country](const httplib::Request& request, httplib::Response& response) {
        const Json answer { { "status", "success" }, { "query", request.remote_addr },
            { "countryCode", country } };
        response.set_content(answer.dump(), "application/json");
    });
    server.Get("/settings", [settings](const auto&, httplib::Response& response) {
        response.set_content(Files::Read(settings).value_or("{}"), "application/json");
    });
}
