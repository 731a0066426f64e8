// Saving the game and finding its content.
#include "Comparison.h"

#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/tools/JsonTemplate.h"

#include <fmt/format.h>

namespace {
// A save of 1 MB: the large records, and many small values.
void FillStore()
{
    DB::Open("/tmp/benchmarks_storage/save");
    DB::DeleteAll();
    for (int i = 0; i < 10; ++i) {
        // A record repeats one number 16,000 times: Record3 is full of 3000, and Record0 of 0.
        JsonTemplate<int> record;
        while (record.values.size() < 16'000)
            record.values.push_back(i * 1000);
        DB::SetString(fmt::format("Record{}", i), RecordText(record));
    }
    for (int i = 0; i < 1000; ++i)
        DB::SetString(fmt::format("Value{}", i), std::string(60, 'x'));
}
}

// Until it is safe on the disk.
static void SaveOneMegabyte(benchmark::State& state)
{
    FillStore();
    const Comparison limit(state, "of_20_milliseconds", 20e-3);
    for (auto _ : state) {
        // Save leaves work in the background, so the waiting for it is timed as well.
        DB::Save();
        BackgroundWork::WaitForAll();
    }
    state.counters["bytes"] = static_cast<double>(DB::LoadRawBytes().size());
}
BENCHMARK(SaveOneMegabyte)->Unit(benchmark::kMillisecond)->UseRealTime();

// What the frame that saves feels of it.
static void FrameThatSaves(benchmark::State& state)
{
    FillStore();
    for (auto _ : state) {
        // Only the call itself is timed. The clock stands still while its background work ends, so
        // that no save overlaps with the next one.
        DB::Save();
        state.PauseTiming();
        BackgroundWork::WaitForAll();
        state.ResumeTiming();
    }
}
// The count is fixed because the library would otherwise repeat until enough time is measured, and
// the untimed waiting does not count towards that.
BENCHMARK(FrameThatSaves)->Unit(benchmark::kMicrosecond)->UseRealTime()->Iterations(200);

static void FindSpriteByName(benchmark::State& state)
{
    GameDebug::CloseLog(true);
    Application::SetFolders("/tmp/benchmarks_storage", PROJECT_FOLDER "/build/release/content");
    GameBundleManager::OpenPackedBundles();
    // Searches once before the timing: a missing sprite is reported instead of timing searches
    // that fail, and what a first search may have to prepare stays out of the result.
    if (!GameBundleManager::GetSprite("button_green")) {
        state.SkipWithError("there is no such sprite");
        return;
    }
    const Comparison limit(state, "of_100_nanoseconds", 100e-9);
    // Keeps the compiler from dropping a search whose result nobody uses.
    for (auto _ : state)
        benchmark::DoNotOptimize(GameBundleManager::GetSprite("button_green"));
    GameBundleManager::Shutdown();
}
BENCHMARK(FindSpriteByName);
