// How long players wait for the first picture, and how much of the phone's memory is taken by then.
#include "Comparison.h"
#include "shell/StartGame.h"

#include <spawn.h>
#include <string_view>
#include <sys/resource.h>
#include <sys/wait.h>

namespace {
constexpr const char* FirstPicture = "--first-picture";

// Runs this program again, as the game that only shows its first picture. Answers the most memory that it
// had, in bytes.
double ShowFirstPicture()
{
    const char* arguments[] { "benchmarks", FirstPicture, nullptr };
    pid_t child = 0;
    if (posix_spawn(&child, "/proc/self/exe", nullptr, nullptr, const_cast<char**>(arguments), environ) != 0)
        return 0;
    int status = 0;
    rusage used {};
    wait4(child, &status, 0, &used);
    return status == 0 ? static_cast<double>(used.ru_maxrss) * 1024 : 0;
}
}

static void StartToFirstPicture(benchmark::State& state)
{
    const Comparison limit(state, "of_half_a_second", 0.5);
    double memory = 0;
    for (auto _ : state)
        memory = ShowFirstPicture();
    if (memory == 0)
        return state.SkipWithError("the program does not start");
    state.counters["of_150_megabytes"] = memory / 150e6;
}
BENCHMARK(StartToFirstPicture)->Unit(benchmark::kMillisecond)->Iterations(10)->UseRealTime();

// With a file's name after it, --first-picture keeps what it shows.
int main(int argc, char** argv)
{
    if (argc > 1 && argv[1] == std::string_view(FirstPicture)) {
        EngineOptions options = DefaultOptions();
        options.offscreen = true;
        const std::unique_ptr<Engine> engine = StartGame(options);
        engine->RunFrame(0);
        return argc > 2 && !engine->SaveScreen(argv[2]);
    }
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    benchmark::RunSpecifiedBenchmarks();
}
