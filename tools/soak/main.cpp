/*
 * Runs a player against the game from the command line and turns the outcome into an exit code: 0
 * when all went well, 1 after a fault, 2 when it could not begin. main reads the options and picks
 * the folder for the save, a lasting one or a temporary one that is removed afterwards. Play then
 * seeds chance, builds the game and either hands it to the sub-games or makes moves until a fault,
 * the number of moves or the end of the days stops it.
 */
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "soak/InWords.h"
#include "soak/SubGamePlayer.h"
#include "soak/TirelessPlayer.h"

#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <limits>
#include <map>

namespace fs = std::filesystem;

namespace {
constexpr const char* Help
    = R"(soak [--moves N] [--days N] [--visits N] [--minutes N] [--sub-games DAYS] [--seed S] [--whims PERCENT]
     [--settings FILE] [--save DIR] [--content DIR]
A player who never gets tired plays the real game without a window, from a new save. After every move it looks
whether the board is in order; when it is not, soak says at which move of which seed, and exits with 1.
Without whims (--whims 0) the times at the end show how the game is balanced, and what events bring: to somebody
who uses all energy, or with --visits 4 to one who comes four times a day, for five --minutes each. With --days it plays
so long in the game's time and only looks at the end. With --sub-games somebody plays the jewel mine and the house
for a cat for so many days, without paying. With --settings the game has these remote settings, a file as
local_services gives it out. With --save the save stays, to be looked at with 'pilot --data DIR', and the next run
goes on from it.
)";

struct Options {
    // Read takes as numeric just the names in this map, and Play fetches them with at(), which
    // throws for a name that is missing here.
    std::map<std::string_view, int> numbers { { "--moves", 100'000 }, { "--days", 0 }, { "--visits", 0 },
        { "--minutes", 5 }, { "--sub-games", 0 }, { "--seed", 1 }, { "--whims", 5 } };
    std::string content = DefaultOptions().contentFolder;
    std::string save; // empty for one that does not stay
    std::string settings;
};

bool Read(int argc, char** argv, Options& options)
{
    // The arguments go in pairs of name and value. atoi makes 0 of a value that is no number.
    for (int i = 1; i + 1 < argc; i += 2) {
        if (const auto number = options.numbers.find(argv[i]); number != options.numbers.end())
            number->second = std::atoi(argv[i + 1]);
        else if (argv[i] == std::string_view("--content"))
            options.content = argv[i + 1];
        else if (argv[i] == std::string_view("--save"))
            options.save = argv[i + 1];
        else if (argv[i] == std::string_view("--settings"))
            options.settings = argv[i + 1];
        else
            return false;
    }
    // The program's name counts too, so complete pairs make argc odd: 'soak --seed 7' has 3. A
    // lone '--help' makes 2, skips the loop and brings up the help.
    return argc % 2 == 1;
}

// Without a look at the board, which takes longer than the move.
std::string MoveOn(TirelessPlayer& player)
{
    return player.Play() ? "" : "there is nothing to do";
}

bool Play(const Options& options, const std::string& folder)
{
    const int seed = options.numbers.at("--seed");
    Random::Seed(seed);
    HeadlessGame game(options.content, folder, options.settings);
    if (const int days = options.numbers.at("--sub-games"); days > 0)
        return PlaySubGames(game, days);
    TirelessPlayer player(game, options.numbers.at("--whims"));
    if (const int visits = options.numbers.at("--visits"); visits > 0)
        player.ComeOften(visits, options.numbers.at("--minutes"));
    const int days = options.numbers.at("--days");
    // Without --days the end lies beyond any time the clock reaches, and just the moves count.
    // With --days both limits hold, so the default of 100,000 moves can still come first.
    const Ticks end = days > 0 ? Clock::UtcNow() + days * TicksPerDay : std::numeric_limits<Ticks>::max();
    std::string fault;
    for (int move = 1; move <= options.numbers.at("--moves") && Clock::UtcNow() < end && fault.empty();
         ++move)
        if (fault = days > 0 ? MoveOn(player) : player.Move(); !fault.empty())
            fmt::print("Seed {}, move {} ({}): {}\n", seed, move, player.LastMove(), fault);
    fmt::print("{}Orders: {}\n{}{}", BoardText(), OrderText(), player.Diary().Text(), player.Events().Text());
    // This is done after a fault too, so that a kept folder has the state in which it ended.
    game.SaveAndRestart();
    return fault.empty();
}
}

int main(int argc, char** argv)
{
    Options options;
    if (!Read(argc, argv, options)) {
        fmt::print(stderr, "{}", Help);
        return 2;
    }
    if (!options.save.empty()) {
        fs::create_directories(options.save);
        return Play(options, options.save) ? 0 : 1;
    }
    // mkdtemp replaces the X's in the string itself, so folder holds the real name from then on.
    std::string folder = fs::temp_directory_path() / "soak.XXXXXX";
    if (!mkdtemp(folder.data())) {
        fmt::print(stderr, "soak: cannot make a folder for the save\n");
        return 2;
    }
    const bool isGood = Play(options, folder);
    fs::remove_all(folder);
    return isGood ? 0 : 1;
}
