// What a frame costs while the player looks at a full board.
#include "Comparison.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/net/Http.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "shell/StartGame.h"

#include <filesystem>
#include <thread>

namespace {
constexpr double FrameSeconds = 1 / 60.0;
constexpr int Producer = 3, Bread = 4; // groups
constexpr Position Thrower { 3, 4 }, Target { 3, 5 };

// The game itself, with producers and items in every cell.
class FullBoard {
public:
    FullBoard()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 1, .day = 5, .hour = 10 }.ToTicks());
        EngineOptions options = DefaultOptions();
        options.offscreen = true;
        options.sound = false;
        options.dataFolder = std::filesystem::temp_directory_path() / "benchmarks_board";
        std::filesystem::remove_all(options.dataFolder);
        DB::Open(options.dataFolder + "/save");
        Resources::Clear();
        BundleStructure::Reload();
        engine = StartGame(options);
        Press("BtnLogin");
        Press("ButtonStart");
        Wait(2);
        HeartManager::heartCount = 1000;
        MergeLogic& board = *MergeLogic::Instance();
        for (const Position cell : BoardCells)
            if (cell != Target)
                board.SetMergeItem(cell, cell.x % 2 ? Producer : Bread, 2 + (cell.x + cell.y) % 5);
        board.RefreshArea();
    }

    // As after the end of the program, for the next one.
    ~FullBoard()
    {
        engine = nullptr;
        BackgroundWork::WaitForAll();
        Http::Stop();
        GameBundleManager::Shutdown();
        MergeBaseSettingData::Instance = nullptr;
    }

    void Update()
    {
        // One item is always on its way out of a producer.
        if (++frame % 40 == 0) {
            MergeLogic& board = *MergeLogic::Instance();
            board.SetMergeItem(Target, Bread, 0);
            board.mergeView->RefreshProduce(Thrower, Target, nullptr);
        }
        engine->SkipFrame(FrameSeconds);
    }
    void Draw() { engine->RunFrame(FrameSeconds); }

private:
    void Wait(double seconds)
    {
        for (; seconds > 0; seconds -= FrameSeconds) {
            while (BackgroundWork::RunningCount() > 0)
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine->SkipFrame(FrameSeconds);
        }
    }
    void Press(const char* button)
    {
        const Node* found = nullptr;
        while (!found || !found->IsActiveInHierarchy()) {
            Wait(0.5);
            found = Scene::Find(button);
        }
        Wait(1);
        found->Get<Button>()->Click();
    }

    std::unique_ptr<Engine> engine;
    int frame = 0;
};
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
    const Comparison limit(state, "of_a_frame", FrameSeconds);
    for (auto _ : state)
        board.Draw();
}
BENCHMARK(DrawFullBoard)->Unit(benchmark::kMillisecond)->Iterations(300)->UseRealTime();
