// The servers that the game talks to, on this machine:
//     local_services [--port 8790] [--address 127.0.0.1] [--content FOLDER] [--upgrades FILE]
//         [--country CODE] [--settings FILE] [--cloud FILE] [--makers FILE] [--trouble KIND]
//         [--race-pace POINTS]
#include "local_services/ContentFiles.h"
#include "local_services/PlayerServices.h"
#include "local_services/Trouble.h"
#include "local_services/cloud/CloudServer.h"

#include <cstdlib>
#include <fmt/format.h>
#include <httplib.h>
#include <map>

int main(int argumentCount, char** arguments)
{
    std::map<std::string, std::string> options { { "--port", "8790" }, { "--address", "127.0.0.1" },
        { "--content", "build/release/content_server" }, { "--upgrades", "" }, { "--country", "US" },
        { "--settings", "" }, { "--cloud", CLOUD_FILE }, { "--makers", MAKERS_FILE }, { "--trouble", "" },
        { "--race-pace", "" } };
    for (int i = 1; i < argumentCount; i += 2) {
        if (!options.contains(arguments[i]) || i + 1 == argumentCount) {
            fmt::print(stderr,
                "Usage: local_services [--port NUMBER] [--address IP] [--content FOLDER] [--upgrades FILE] "
                "[--country CODE] [--settings FILE] [--cloud FILE] [--makers FILE] [--trouble "
                "refuse|silence|drip|lie] [--race-pace POINTS]\n");
            return 2;
        }
        options[arguments[i]] = arguments[i + 1];
    }

    httplib::Server server;
    server.set_socket_options(
        [](socket_t socket) { // by itself, two servers would share a port without a word
            const int yes = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        });
    server.set_logger([](const httplib::Request& request, const httplib::Response& response) {
        fmt::print("{} {} {}\n", response.status, request.method, request.path);
        std::fflush(stdout);
    });
    ServeContent(server, options["--content"], options["--upgrades"]);
    ServePlayers(server, options["--country"], options["--settings"]);
    CloudServer cloud(options["--cloud"]);
    cloud.Provide(options["--makers"]);
    if (!options["--race-pace"].empty())
        cloud.Rules().pointsPerMinute = std::atoi(options["--race-pace"].c_str());
    cloud.Serve(server);
    if (!options["--trouble"].empty() && !MakeTrouble(server, options["--trouble"])) {
        fmt::print(stderr, "There is no trouble called {}\n", options["--trouble"]);
        return 2;
    }
    const int port = std::atoi(options["--port"].c_str());
    fmt::print("Serving {} at http://{}:{}\n", options["--content"], options["--address"], port);
    std::fflush(stdout);
    if (!server.listen(options["--address"], port)) {
        fmt::print(stderr, "Port {} cannot be used\n", port);
        return 1;
    }
}
