/*
 * Drives random play of two phones that share one account, and compares the saves on both phones
 * and in the cloud after each turn. main turns the options into a run of seeds; each seed gets its
 * own folder and either a Story or, when races are asked for, a RaceStory. A Story signs both
 * phones in, plays its turns and then lets the phones meet on a good network. Faults travel up as
 * std::runtime_error, and main prints them with the seed and keeps the folder.
 */
#include "BadServer.h"
#include "PhoneOfAnna.h"
#include "RaceStory.h"

#include <array>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <map>
#include <random>

namespace {
constexpr const char* Help = R"(two_devices [--seed N] [--count N] [--turns N] [--races N]
Anna has two phones and one account. She plays by chance on one or both, for a while or a moment, is cut off from
the server or loses its answers, and the games are killed at any time. Now and then she buys diamonds. Whatever happens,
no save may fall behind what it was, neither on a phone nor in the cloud, and in the end all three have the one that is
furthest on, with everything that she has paid for on either phone, once.
Answers 1 with the seed when that is not so.
With --races, two players race against each other instead, that often, under the same conditions: see RaceStory.h.
)";

// Every choice is drawn from the one generator, so the order of the Below calls is part of what a
// seed means: one draw more or less changes all the turns after it.
class Story {
public:
    Story(const std::string& folder, unsigned seed)
        : chance(seed)
        , server(folder + "/cloud.sqlite")
        , phones { PhoneOfAnna(folder + "/a"), PhoneOfAnna(folder + "/b") }
    {
    }

    // Throws what goes wrong.
    void Play(int turns)
    {
        // One phone after the other, so that the second signs in only when the first has ended.
        for (PhoneOfAnna& phone : phones) {
            phone.Play(server.Url(), Enter + SignIn);
            phone.WaitForEnd();
        }
        while (turns-- > 0) {
            PlayTurn();
            CheckSaves();
        }
        Meet();
    }

private:
    static inline const std::string Enter
        = "follow BtnLogin\nwait 1\ntap BtnLogin\nfollow ButtonStart\nwait 1\n",
        SignIn
        = "tap Btn5\nwait 1\ntap ButtonSaveProgress\nwait 1\ntap ButtonGoogle\nwait 1\ntap Anna\nwait 2\n"
          "tap ButtonContinue\nwait 1\nfollow 5\n",
        Enough = "follow 5\nwait 301\n", // a save is sent every five minutes
        Buy = "tap Btn1\nwait 2\ndrag 540 1800 540 1000 0.5\nwait 1\ntap DiamondItem1/BuyBtn\nwait 2\n"
              "tap StoreBuyBtn\nwait 2\nfollow 3\ntap Btn3\nwait 1\n";
    static constexpr int FirstDiamonds = 100, BoughtDiamonds = 80;

    // From 0 to end - 1; end must be above 0, as it is the divisor.
    int Below(int end) { return static_cast<int>(chance() % static_cast<unsigned>(end)); }

    std::string Something()
    {
        switch (Below(6)) {
        case 0:
            return "tap ButtonStart\nwait 1\nfollow 5\ntap ButtonBack\n";
        case 1:
            return "pause\nresume\n";
        case 2:
            return Enough;
        case 3:
            return Buy;
        // Takes 4 and 5, so experience is added in two of six draws, 10 to 99 at a time.
        default:
            return fmt::format("key tab\nwait 1\ntap InputAddExp\nkey backspace\nkey backspace\ntype {}\n"
                               "tap ButtonAddExp\nwait 1\nkey tab\nfollow 3\n",
                10 + Below(90));
        }
    }

    void PlayTurn()
    {
        // Holds for the whole turn and for both phones: in one turn of three, 20 percent.
        server.troublePercent = Below(3) == 0 ? 20 : 0;
        // With first = 1 and count = 2, phone 1 starts and then (1 + 1) % 2 = phone 0.
        const int first = Below(2), count = 1 + (Below(3) == 0);
        for (int i = 0; i < count; ++i) {
            std::string commands = Enter;
            for (int left = Below(5); left > 0; --left)
                commands += Something();
            // Drawn for each phone, so one may be cut off while the other reaches the server. The
            // address is a port on this machine where normally nothing listens.
            const bool isCutOff = Below(5) == 0;
            phones[(first + i) % 2].Play(isCutOff ? "http://127.0.0.1:1" : server.Url(), commands);
        }
        // A loop of its own: all phones of the turn are started before one is waited for or
        // killed, so their games can overlap.
        for (int i = 0; i < count; ++i) {
            PhoneOfAnna& phone = phones[(first + i) % 2];
            if (Below(2) == 0)
                phone.WaitForEnd();
            else {
                std::this_thread::sleep_for(std::chrono::milliseconds(Below(4000)));
                phone.Kill();
            }
        }
    }

    std::string SavedInCloud()
    {
        const std::vector<Json> saves = server.Records("UserBigSave");
        return saves.empty() ? "" : saves[0].value("SavedData", "");
    }

    // The order must be that of Places in CheckSaves, which pairs them by index.
    std::array<std::string, 3> Saves() { return { phones[0].Saved(), phones[1].Saved(), SavedInCloud() }; }

    void CheckSaves()
    {
        constexpr const char* Places[] { "one phone", "the other phone", "the cloud" };
        for (int i = 0; const std::string& save : Saves()) {
            const char* place = Places[i++];
            const Progress now = Progress::Of(save);
            const Money money = Money::Of(save);
            // Written before the checks, so that the message of a fault also shows the values that
            // caused it.
            diary += fmt::format("{}: level {}, {}, {} diamonds, {} purchases; ", place, now.level, now.exp,
                money.diamonds, money.transactions.size());
            // The first time, best[place] is a default Progress. Standing still is allowed, only
            // less is a fault.
            if (now < best[place])
                throw std::runtime_error(fmt::format("{} went back\n{}", place, diary));
            best[place] = now;
            // Two purchases must give 100 + 2 * 80 = 260 diamonds; one paid out twice, or not at
            // all, breaks the sum. An empty save has no diamonds to compare.
            const int paid = BoughtDiamonds * static_cast<int>(money.transactions.size());
            if (!save.empty() && money.diamonds != FirstDiamonds + paid)
                throw std::runtime_error(fmt::format("{} has not what was paid for\n{}", place, diary));
        }
        diary += "\n";
    }

    // With time and a good network, both phones have the same home.
    void Meet()
    {
        server.troublePercent = 0;
        // Taken before the last visits, so that progress lost during them still shows.
        Progress furthest;
        for (const std::string& save : Saves())
            furthest = std::max(furthest, Progress::Of(save));
        // Phone 0 comes twice: it can bring its save to the cloud first, but what phone 1 brings
        // after that reaches it only on another visit.
        for (const int i : { 0, 1, 0 }) {
            phones[i].Play(server.Url(), Enter + Enough + "pause\n");
            phones[i].WaitForEnd();
        }
        CheckSaves();
        std::vector<std::string> paid = phones[0].Paid();
        std::ranges::copy(phones[1].Paid(), std::back_inserter(paid));
        // The vectors are compared item by item, so order counts, and so does a purchase that is
        // listed twice.
        std::ranges::sort(paid);
        for (const std::string& save : Saves()) {
            if (Progress::Of(save) != furthest)
                throw std::runtime_error("in the end not all have what was furthest on\n" + diary);
            if (Money::Of(save).transactions != paid)
                throw std::runtime_error(
                    fmt::format("in the end not all have the {} purchases\n{}", paid.size(), diary));
        }
    }

    std::mt19937 chance;
    BadServer server;
    PhoneOfAnna phones[2];
    // The keys are views of the literals in Places, which outlive the map.
    std::map<std::string_view, Progress> best;
    std::string diary; // levels and experience after each turn
};
}

int main(int argc, char** argv)
{
    // Has to come before the options are read, as --visit is not among them and would be answered
    // with Help.
    if (argc == 6 && argv[1] == std::string_view("--visit"))
        RacePhone::Run(
            argv[2], argv[3], static_cast<RacePhone::Task>(std::atoi(argv[4])), std::atoi(argv[5]));
    std::map<std::string_view, int> options { { "--seed", 1 }, { "--count", 1 }, { "--turns", 12 },
        { "--races", 0 } };
    for (int i = 1; i < argc; i += 2) {
        // An unknown option or a last one without its value ends here.
        if (!options.contains(argv[i]) || i + 1 == argc) {
            fmt::print(stderr, "{}", Help);
            return 2;
        }
        options[argv[i]] = std::atoi(argv[i + 1]);
    }
    // --seed 5 --count 3 plays seeds 5, 6 and 7, and stops at the first that fails.
    for (int seed = options["--seed"], left = options["--count"]; left > 0; ++seed, --left) {
        // The process id keeps runs at the same time out of each other's folders.
        const std::string folder
            = std::filesystem::temp_directory_path() / fmt::format("two_devices-{}-{}", getpid(), seed);
        std::filesystem::create_directories(folder);
        try {
            // Both stories are temporaries, so server and phones are destroyed at the end of the
            // statement, before the folder is removed.
            if (options["--races"] > 0)
                RaceStory(folder, static_cast<unsigned>(seed)).Play(options["--races"]);
            else
                Story(folder, static_cast<unsigned>(seed)).Play(options["--turns"]);
        } catch (const std::runtime_error& fault) {
            fmt::print("Seed {}: {}\nThe saves and logs are in {}\n", seed, fault.what(), folder);
            return 1;
        }
        fmt::print("Seed {}: all is well\n", seed);
        std::fflush(stdout);
        std::filesystem::remove_all(folder);
    }
}
