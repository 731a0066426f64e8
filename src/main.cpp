#include "shell/StartGame.h"

#include "engine/core/Log.h"

#include <cstring>
#include <fmt/format.h>

namespace {
constexpr const char* Help = R"(game [--data DIR]
  --data  keeps the save and the settings there, and not in the player's home
)";
}

int main(int argc, char** argv)
{
    try {
        EngineOptions options = DefaultOptions();
        if (argc == 3 && std::strcmp(argv[1], "--data") == 0)
            options.dataFolder = argv[2];
        else if (argc > 1) {
            const bool isAsked = std::strcmp(argv[1], "--help") == 0;
            fmt::print(isAsked ? stdout : stderr, "{}", Help);
            return isAsked ? 0 : 2;
        }
        StartGame(options)->Run();
    } catch (const std::exception& e) {
        Log::Error("The game cannot start: {}", e.what());
        return 1;
    }
}
