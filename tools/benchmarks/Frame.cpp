// What one frame of a crowded screen costs.
#include "Allocations.h"
#include "BusyScreen.h"
#include "Comparison.h"
#include "Love.h"

#include <ctime>

static void UpdateBusyScreen(benchmark::State& state)
{
    BusyScreen screen;
    screen.Draw();
    const Comparison limit(state, "of_half_a_millisecond", 0.0005);
    for (auto _ : state) {
        screen.Count();
        screen.Update();
    }
}
BENCHMARK(UpdateBusyScreen)->Unit(benchmark::kMillisecond)->Iterations(1000);

// In processor time, as others may use the machine, too.
static void DrawBusyScreen(benchmark::State& state)
{
    const double love = Love::SecondsForFrame();
    BusyScreen screen;
    for (int i = 0; i < 20; ++i)
        screen.Draw();
    const std::clock_t start = std::clock();
    for (auto _ : state) {
        screen.Count();
        screen.Draw();
    }
    const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC
        / static_cast<double>(state.iterations());
    if (love > 0)
        state.counters["of_love"] = seconds / love;
    else
        state.SetLabel("not compared with LÖVE: the package love is not installed");
}
BENCHMARK(DrawBusyScreen)->Unit(benchmark::kMillisecond)->Iterations(200)->UseRealTime();

// Pictures move, but no text changes: such a frame is to take no memory.
static void DrawSteadyScreen(benchmark::State& state)
{
    BusyScreen screen;
    for (int i = 0; i < 200; ++i)
        screen.Draw();
    const long before = AllocationCount();
    for (auto _ : state)
        screen.Draw();
    state.counters["allocations"] = benchmark::Counter(
        static_cast<double>(AllocationCount() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(DrawSteadyScreen)->Unit(benchmark::kMillisecond)->Iterations(100)->UseRealTime();
