// How long players wait for the first picture, and how much of the phone's memory is taken by then.
#include "Comparison.h"
#include "Login.h"
#include "Openings.h"
#include "Play.h"
#include "Process.h"
#include "shell/StartGame.h"

#include <string_view>

namespace {
constexpr const char* FirstPicture = "--first-picture";
}

static void StartToFirstPicture(benchmark::State& state)
{
    const Comparison limit(state, "of_half_a_second", 0.5);
    double memory = 0;
    for (auto _ : state)
        memory = RunAgain({ FirstPicture });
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
        TellMemory();
        return argc > 2 && !engine->SaveScreen(argv[2]);
    }
    if (argc > 2 && argv[1] == std::string_view("--play")) {
        PlayAndMeasure(argv[2]);
        return 0;
    }
    if (argc > 2 && argv[1] == std::string_view("--openings")) {
        OpenAndMeasure(argv[2]);
        return 0;
    }
    if (argc > 2 && argv[1] == std::string_view("--login"))
        MeasureLogin(argv[2]);
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
        return 1;
    benchmark::RunSpecifiedBenchmarks();
}
