// Whether a cheap phone stands still while a screen opens.
#include "Openings.h"

#include "PlayedGame.h"
#include "Process.h"
#include "Sight.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "framework/DB.h"
#include "home/UserRoomManager.h"
#include "shell/DialogManager.h"
#include "shell/LocalUser.h"
#include "shell/StartGame.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <thread>
#include <zstd.h>

namespace {
constexpr const char* CheapFrame = "cheap_frame";

// What is tapped, what that opens, and what can be touched then.
struct Screen {
    const char *tap, *name, *next;
};
constexpr Screen Screens[] {
    { "BtnLogin", "home", "ButtonStart" },
    { "ButtonStart", "board", "ButtonBack" },
    { "ButtonBack", "home_after_board", "Btn1" },
    { "Btn1", "shop", "Btn3" },
    { "Btn3", "home_after_shop", "BattlePassBtn" },
    { "BattlePassBtn", "battle_pass", "ButtonClose" },
    { "ButtonClose", "home_after_battle_pass", "InfiniteRewardBtn" },
    { "InfiniteRewardBtn", "scarf", "BtnClose" },
    { "BtnClose", "home_after_scarf", "Btn2" },
    { "Btn2", "rooms_page", "ViewBtn" },
    { "ViewBtn", "other_room", "ButtonBuild" },
    { "ButtonBuild", "next_room_offer", "NextBtn" },
    { "NextBtn", "next_room", "ButtonBuild" },
    { "ButtonBuild", "decorating", "ButtonBack" },
    { "ButtonBack", "home_after_decorating", "Btn4" },
    { "Btn4", "games_page", "GoldMergeBoard/Right/PlayButton" },
    { "GoldMergeBoard/Right/PlayButton", "jewel_mine", "QuitBtn" },
    { "QuitBtn", "games_page_after_mine", "TimeMergeBoard/Right/PlayButton" },
    { "TimeMergeBoard/Right/PlayButton", "rush_hour", "StartBtn" },
};

// What a cheap phone's core does in a frame: a third of a fixed piece of work. It unpacks something, as most openings
// do, so that whatever else the machine does slows both alike.
double SecondsForCheapFrame()
{
    constexpr std::size_t Size = 256 << 10;
    constexpr int Times = 33, Frames = 3;
    std::string text(Size, '\0');
    unsigned chance = 1;
    for (char& letter : text)
        letter = static_cast<char>((chance = chance * 1'103'515'245 + 12'345) >> 28);
    std::string packed(ZSTD_compressBound(Size), '\0');
    packed.resize(ZSTD_compress(packed.data(), packed.size(), text.data(), Size, 3));
    const double begin = ThreadSeconds();
    for (int i = 0; i < Times; ++i)
        benchmark::DoNotOptimize(ZSTD_decompress(text.data(), Size, packed.data(), packed.size()));
    return (ThreadSeconds() - begin) / Frames;
}

// On a phone, that is its graphics chip's work.
void DrawNothing()
{
    epoxy_glTexImage2D = [](auto...) {};
    epoxy_glTexSubImage2D = [](auto...) {};
    epoxy_glDrawElements = [](auto...) {};
}

class Player {
public:
    // On a day on which everything is open.
    explicit Player(const std::string& dataFolder)
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 1, .day = 3, .hour = 10 }.ToTicks());
        EngineOptions options = DefaultOptions();
        options.offscreen = true;
        options.sound = false;
        options.dataFolder = dataFolder;
        game = StartGame(options);
        DrawNothing();
    }

    // Has been there for a while: level 40, in his second room of three, and knows all stories and lessons.
    void GrowUp()
    {
        WaitFor("BtnLogin");
        DB::SetInt(UserKeys::MergeLevel, 40);
        UserRoomManager::Instance()->JumpToNewRoom(2);
        LocalUser::Current().SetFixedViewRoomIndex(1);
        LocalUser::Current().LoadUserDatas();
        SkipStoryAndLessons();
        for (const auto& room : DialogSettingData::Instance->groups)
            DialogManager::Instance()->SetFinishGroup(room.groupId, 1000);
        Tap("BtnLogin");
        // The day's offers and news come one by one.
        for (int i = 0; i < 20; ++i) {
            Wait(1.5);
            if (const auto request = Sight::FindRequest())
                TapAt(request->place);
        }
    }

    void Tap(const char* name) { TapAt(Sight::FindTouchable(name)); }

    // Until this can be touched and stands still. Answers the most seconds that the main thread worked for a frame.
    double WaitFor(const char* name)
    {
        constexpr float Patience = 20;
        worst = 0;
        for (const float end = Clock::GameTime() + Patience;
             !Sight::IsTouchable(name) && Clock::GameTime() < end;)
            Frame();
        Wait(1);
        return worst;
    }

private:
    void Frame()
    {
        while (BackgroundWork::RunningCount() > 0)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const double begin = ThreadSeconds();
        game->RunFrame(PlayedGame::FrameSeconds);
        worst = std::max(worst, ThreadSeconds() - begin);
    }
    void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= PlayedGame::FrameSeconds)
            Frame();
    }
    void TapAt(Vec2 place)
    {
        Input::FingerDown(0, place);
        Wait(0.05);
        Input::FingerUp(0, place);
    }

    std::unique_ptr<Engine> game;
    double worst = 0;
};
}

void OpenAndMeasure(const std::string& file)
{
    const std::string grown = file + ".grown", data = file + ".data";
    if (!std::filesystem::exists(grown))
        return Player(grown).GrowUp();
    std::filesystem::remove_all(data);
    std::filesystem::copy(grown, data, std::filesystem::copy_options::recursive);
    Player player(data);
    std::ofstream results(file);
    results << std::unitbuf; // what was measured stays when something goes wrong
    results << "first_picture " << player.WaitFor("BtnLogin") << "\n";
    for (const Screen& screen : Screens) {
        player.Tap(screen.tap);
        results << screen.name << " " << player.WaitFor(screen.next) << "\n";
        results << CheapFrame << " " << SecondsForCheapFrame() << "\n";
    }
}

// Each one's worst frame, in frames of a cheap phone. Of some runs, the quickest was disturbed least.
static void OpenScreens(benchmark::State& state)
{
    constexpr int Runs = 10;
    const std::string file = std::filesystem::temp_directory_path() / "benchmarks_openings";
    std::filesystem::remove_all(file + ".grown");
    std::map<std::string, double> seconds;
    for (auto _ : state) {
        RunAgain({ "--openings", file }); // makes the player
        for (int run = 0; run < Runs; ++run) {
            RunAgain({ "--openings", file });
            std::ifstream results(file);
            std::string name;
            for (double value = 0; results >> name >> value;)
                seconds[name] = std::min(seconds.try_emplace(name, value).first->second, value);
        }
    }
    for (const char* folder : { ".grown", ".data" })
        std::filesystem::remove_all(file + folder);
    if (!seconds.contains(std::rbegin(Screens)->name))
        return state.SkipWithError("a screen does not open");
    const double cheapFrame = seconds.extract(CheapFrame).mapped();
    for (const auto& [name, worst] : seconds)
        state.counters[name + "_of_a_cheap_phones_frame"] = worst / cheapFrame;
}
BENCHMARK(OpenScreens)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();
