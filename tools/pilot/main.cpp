/*
 * Runs the game offscreen and silent and hands it to a Pilot, which takes its commands from
 * standard input. The arguments fill an Options; then come the save folder, the virtual clock and
 * the seed, and after them StartGame, so that the start already finds them in place. The program
 * answers 2 for arguments that make no sense, 1 when the flight fails or an exception ends it, and
 * 0 otherwise.
 */
#include "Pilot.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "shell/StartGame.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <optional>

namespace fs = std::filesystem;

namespace {
constexpr const char* Help = R"(pilot [--data DIR] [--seed N] [--screen WxH] [--content DIR]
      [--server URL] [--film] [--develop]
Plays the game without a display and in virtual time. Commands come from standard input, one a line.
  --data     keeps saves and preferences there; otherwise each run starts as a new player
  --seed     makes chance and the clock, which then starts on 5 January 2026, 10:00, repeat themselves
  --screen   the phone's screen in pixels, 1080x2400 at first
  --content  the content to play with instead of that beside the program
  --server   the server to talk to, such as http://127.0.0.1:8790 of local_services
  --film     begins with the start film, as players do
  --develop  logs more; "key tab" opens a window that gives you what you want to try
)";

// A folder that is gone when the program ends.
class TemporaryFolder {
public:
    TemporaryFolder()
    {
        std::string pattern = fs::temp_directory_path() / "pilot-XXXXXX";
        // mkdtemp replaces the six X in place, so it needs a buffer that can be written.
        if (!mkdtemp(pattern.data()))
            throw std::runtime_error(
                "cannot make a folder for the saves in " + fs::temp_directory_path().string());
        path = pattern;
    }
    ~TemporaryFolder()
    {
        BackgroundWork::WaitForAll(); // the last save may still be being written
        // With an error code remove_all reports trouble instead of throwing out of a destructor; a
        // folder that cannot be removed stays.
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
    // A copy would remove the folder while the other still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    std::string path;
};

struct Options {
    EngineOptions engine = DefaultOptions();
    std::optional<std::uint64_t> seed;
    bool hasDataFolder = false;
    Opening opening = Opening::Game;
    bool inDevelopMode = false;
};

// False when the arguments make no sense.
bool Read(int argc, char** argv, Options& options)
{
    for (int i = 1; i < argc; ++i) {
        const std::string_view name = argv[i];
        if (name == "--film") {
            options.opening = Opening::Film;
            continue;
        }
        if (name == "--develop") {
            options.inDevelopMode = true;
            continue;
        }
        // From here on an option needs a value, so one that stands last without it is refused.
        if (i + 1 == argc)
            return false;
        const char* value = argv[++i];
        // The last branch refuses both unknown names and bad sizes: "1080x2400" fills two numbers
        // and passes, "1080" fills just one, and "0x2400" has no width.
        if (name == "--data") {
            options.engine.dataFolder = value;
            options.hasDataFolder = true;
        } else if (name == "--seed")
            options.seed = std::strtoull(value, nullptr, 10);
        else if (name == "--content")
            options.engine.contentFolder = value;
        else if (name == "--server")
            options.engine.server = value;
        else if (name != "--screen"
            || std::sscanf(value, "%dx%d", &options.engine.screenWidth, &options.engine.screenHeight) != 2
            || options.engine.screenWidth <= 0 || options.engine.screenHeight <= 0)
            return false;
    }
    return true;
}

void SetClockAndChance(std::optional<std::uint64_t> seed)
{
    // Without a seed the virtual time starts at the present and keeps the local distance from UTC;
    // chance is not seeded here.
    if (!seed)
        return Clock::UseVirtualTime(Clock::UtcNow(), Clock::LocalNow() - Clock::UtcNow());
    Clock::UseVirtualTime(DateTime { .year = 2026, .month = 1, .day = 5, .hour = 10 }.ToTicks());
    Random::Seed(*seed);
}
}

int main(int argc, char** argv)
{
    Options options;
    if (!Read(argc, argv, options)) {
        fmt::print(stderr, "{}\n{}", Help, Pilot::Help());
        return 2;
    }
    try {
        // Declared before the pilot and outside the condition, it outlives the pilot, which is
        // gone before the folder is removed.
        std::optional<TemporaryFolder> temporary;
        if (!options.hasDataFolder)
            options.engine.dataFolder = temporary.emplace().path;
        options.engine.offscreen = true;
        options.engine.sound = false;
        SetClockAndChance(options.seed);
        Pilot pilot(StartGame(options.engine, options.opening, options.inDevelopMode));
        return pilot.FlyByStandardInput() ? 0 : 1;
    } catch (const std::exception& e) {
        fmt::print(stderr, "pilot: {}\n", e.what());
        return 1;
    }
}
