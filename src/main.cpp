#include "shell/StartGame.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <cstring>
#include <fmt/format.h>

namespace {
constexpr const char* Help = R"(game [--data DIR] [--server URL] [--develop]
  --data     keeps the save and the settings there, and not in the player's home
  --server   talks to this server, such as http://127.0.0.1:8790 of local_services
  --develop  logs more; the Tab key opens a window that gives you what you want to try. It stays on in that
             folder of saves until you turn it off there
)";

// False when the arguments make no sense.
bool Read(int argc, char** argv, EngineOptions& options, bool& inDevelopMode)
{
    for (int i = 1; i < argc; ++i) {
        const std::string_view name = argv[i];
        if (name == "--develop") {
            inDevelopMode = true;
            continue;
        }
        if (i + 1 == argc || (name != "--data" && name != "--server"))
            return false;
        (name == "--data" ? options.dataFolder : options.server) = argv[++i];
    }
    return true;
}
}

int main(int argc, char** argv)
{
    try {
        EngineOptions options = DefaultOptions();
        bool inDevelopMode = false;
        if (!Read(argc, argv, options, inDevelopMode)) {
            const bool isAsked = std::strcmp(argv[1], "--help") == 0;
            fmt::print(isAsked ? stdout : stderr, "{}", Help);
            return isAsked ? 0 : 2;
        }
        StartGame(options, Opening::Film, inDevelopMode)->Run();
    } catch (const std::exception& e) {
        const std::string message = fmt::format("The game cannot start: {}", e.what());
        Log::Error("{}", message);
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Merge Home", message.c_str(), nullptr);
        return 1;
    }
}
