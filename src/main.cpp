#include "shell/StartGame.h"

#include "engine/core/Log.h"

#include <cstring>
#include <fmt/format.h>

namespace {
constexpr const char* Help = R"(game [--data DIR] [--server URL]
  --data    keeps the save and the settings there, and not in the player's home
  --server  talks to this server, such as http://127.0.0.1:8790 of local_services
)";

// False when the arguments make no sense.
bool Read(int argc, char** argv, EngineOptions& options)
{
    for (int i = 1; i < argc; i += 2) {
        const std::string_view name = argv[i];
        if (i + 1 == argc || (name != "--data" && name != "--server"))
            return false;
        (name == "--data" ? options.dataFolder : options.server) = argv[i + 1];
    }
    return true;
}
}

int main(int argc, char** argv)
{
    try {
        EngineOptions options = DefaultOptions();
        if (!Read(argc, argv, options)) {
            const bool isAsked = std::strcmp(argv[1], "--help") == 0;
            fmt::print(isAsked ? stdout : stderr, "{}", Help);
            return isAsked ? 0 : 2;
        }
        StartGame(options, Opening::Film)->Run();
    } catch (const std::exception& e) {
        Log::Error("The game cannot start: {}", e.what());
        return 1;
    }
}
