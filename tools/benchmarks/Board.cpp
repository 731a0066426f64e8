// What a frame costs while the player looks at a full board, in its busiest moments, too, or at his furnished home.
#include "Comparison.h"
#include "PlayedGame.h"
#include "Process.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "economy/HeartManager.h"
#include "engine/draw/Camera.h"
#include "event_boards/MergeViewTime.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeScreenNormal.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/GameBundleManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "merging/ItemGroups.h"
#include "shell/GameManagers.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <ctime>

namespace {
constexpr int Producer = 3, Bread = 4; // groups
constexpr Position Thrower { 3, 4 }, Target { 3, 5 };

// Producers and items in every cell.
class FullBoard : PlayedGame {
public:
    FullBoard()
    {
        Press("ButtonStart");
        Wait(2);
        HeartManager::heartCount = 1000;
        MergeLogic& board = *MergeLogic::Instance();
        for (const Position cell : BoardCells)
            if (cell != Target)
                board.SetMergeItem(cell, cell.x % 2 ? Producer : Bread, 2 + (cell.x + cell.y) % 5);
        board.RefreshArea();
        Touch();
    }

    void Update()
    {
        KeepThrowing();
        PlayedGame::Update();
    }
    void Draw()
    {
        KeepThrowing();
        PlayedGame::Draw();
    }

private:
    // One item is always on its way out of a producer.
    void KeepThrowing()
    {
        if (++frame % 40 != 0)
            return;
        MergeLogic& board = *MergeLogic::Instance();
        board.SetMergeItem(Target, Bread, 0);
        board.mergeView->RefreshProduce(Thrower, Target, nullptr);
    }

    int frame = 0;
};

// The first room, with all that can be built in it.
class FurnishedHome : public PlayedGame {
public:
    FurnishedHome()
    {
        auto* rooms = UserRoomManager::Instance();
        for (const FurnitureData& piece : RoomManager::GetRoomByIndex(0)->furnitures)
            rooms->UnlockFurniture(0, piece.id);
        rooms->EnterAvaliableRoom(0, true);
        Wait(3);
        Touch();
    }
};

// The main board when a task of the week is done: its banner plays, and items fly out of all producers.
class CelebratingBoard : public FullBoard {
public:
    CelebratingBoard()
    {
        for (int i = 0; i < 20; ++i)
            FullBoard::Draw();
        LocalUser::Current().mergeLevel = WeekChallengeSettingData::Instance->OpenLevel;
        const auto task = WeekChallengeManager::Instance()->GetPlayingTask().front();
        CurrentUI().Get<UIMergeItemBar>().OnFinishDayChallenge(task, {});
    }

    void Draw()
    {
        MergeLogic& board = *MergeLogic::Instance();
        if (++frame % 20 == 0)
            for (const Position cell : BoardCells)
                if (cell.x % 2 && cell != Target)
                    board.mergeView->RefreshProduce(cell, { cell.x - 1, cell.y }, nullptr);
        FullBoard::Draw();
    }

private:
    int frame = 0;
};

// The timed game with an item in every cell, in fever.
class FeverBoard : public PlayedGame {
public:
    FeverBoard()
    {
        constexpr const char* Bundle = "ui/ui_timemerge";
        GameBundleManager::LoadBundle(Bundle, true).Start();
        while (!GameBundleManager::HasLoaded(Bundle))
            Update();
        GameManagers::Instance()->OpenEventBoard([] {
            return std::make_unique<TimeMergeLogic>(
                false, 0, std::make_unique<MergeViewTime>(), std::make_unique<TimeMergeScreenNormal>());
        });
        Press("StartBtn");
        Wait(2);
        TimeMergeLogic& game = *TimeMergeLogic::Instance();
        constexpr Position From { 0, 0 }, To { 1, 0 };
        while (!game.Fever().IsFeverMode()) {
            game.SetMergeItem(From, ItemGroup::TimeMerge, 0);
            game.SetMergeItem(To, ItemGroup::TimeMerge, 0);
            game.MergeItem(From, To, true);
            Update();
        }
        for (const Position cell : game.AreaItems().Cells())
            if (const auto item = game.GetAreaItem(cell); !item || !item->IsHole())
                game.SetMergeItem(cell, ItemGroup::TimeMerge, 3 + (cell.x + cell.y) % 4);
        game.RefreshArea();
    }
};

// Of all processor cores together: the game's own, and those that draw.
template <class Screen> double WorkToDraw()
{
    constexpr int Frames = 200;
    Screen screen;
    for (int i = 0; i < 20; ++i)
        screen.Draw();
    const std::clock_t start = std::clock();
    for (int i = 0; i < Frames; ++i)
        screen.Draw();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / Frames;
}

template <class Screen> double SecondsToDraw()
{
    constexpr int Frames = 100;
    Screen screen;
    for (int i = 0; i < 20; ++i)
        screen.Draw();
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Frames; ++i)
        screen.Draw();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() / Frames;
}
}

static void UpdateFullBoard(benchmark::State& state)
{
    FullBoard board;
    const Comparison limit(state, "of_a_millisecond", 0.001);
    for (auto _ : state)
        board.Update();
}
BENCHMARK(UpdateFullBoard)->Unit(benchmark::kMicrosecond)->Iterations(20000);

static void DrawFullBoard(benchmark::State& state)
{
    FullBoard board;
    for (int i = 0; i < 20; ++i)
        board.Draw();
    const Comparison limit(state, "of_a_frame", PlayedGame::FrameSeconds);
    for (auto _ : state)
        board.Draw();
}
BENCHMARK(DrawFullBoard)->Unit(benchmark::kMillisecond)->Iterations(300)->UseRealTime();

// The main thread's own work, whatever else the machine does.
static void SlowestFrameOfTheBoard(benchmark::State& state)
{
    CelebratingBoard board;
    double slowest = 0;
    for (auto _ : state) {
        const double before = ThreadSeconds();
        board.Draw();
        slowest = std::max(slowest, ThreadSeconds() - before);
    }
    state.counters["slowest_of_a_frame"] = slowest / PlayedGame::FrameSeconds;
}
BENCHMARK(SlowestFrameOfTheBoard)->Unit(benchmark::kMillisecond)->Iterations(300)->UseRealTime();

static void DrawFever(benchmark::State& state)
{
    double fever = 0;
    for (auto _ : state)
        fever = WorkToDraw<FeverBoard>();
    state.counters["of_1.5_full_boards"] = fever / WorkToDraw<FullBoard>() / 1.5;
}
BENCHMARK(DrawFever)->Unit(benchmark::kSecond)->Iterations(1);

static void DrawFurnishedHome(benchmark::State& state)
{
    const double board = SecondsToDraw<FullBoard>();
    FurnishedHome home;
    for (int i = 0; i < 20; ++i)
        home.Draw();
    const Comparison comparison(state, "of_a_full_board", board);
    for (auto _ : state)
        home.Draw();
}
BENCHMARK(DrawFurnishedHome)->Unit(benchmark::kMillisecond)->Iterations(300)->UseRealTime();

// What the battery has to give while the phone lies there.
static void DrawCalmHome(benchmark::State& state)
{
    FurnishedHome home;
    home.Wait(10);
    int pictures = 0;
    Camera::All().front()->afterRender.Add([&pictures] { ++pictures; });
    for (auto _ : state)
        home.Draw();
    const double seconds = static_cast<double>(state.iterations()) * PlayedGame::FrameSeconds;
    state.counters["of_30_pictures_in_a_second"] = pictures / seconds / 30;
}
BENCHMARK(DrawCalmHome)->Unit(benchmark::kMillisecond)->Iterations(300)->UseRealTime();
