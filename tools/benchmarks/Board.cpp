// What a frame costs while the player looks at a full board, or at his furnished home.
#include "Comparison.h"
#include "PlayedGame.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"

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
    }
};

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
