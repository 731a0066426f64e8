// What the application's own work costs in a frame in which nothing happens.
#include "Allocations.h"
#include "Comparison.h"

#include "engine/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "framework/AppLoader.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/State.h"

namespace {
class IdleState final : public State {
    void OnFirstLoadStart() override { LoadSubscribeBundles(); }
};

class IdleApp final : public App {
public:
    IdleApp()
        : App(MainUpdate::Update)
    {
        countDowns.Load();
        for (const char* key : { "Energy", "Offer", "Race", "Gift", "Pass" })
            countDowns.StartCountDown(key, 86'400, CountDownManager::CountDownType::Local);
    }

private:
    void OnInit(AppLoader&) override { ChangeState(std::make_unique<IdleState>()); }
    void OnUpdate() override { countDowns.Update(); }
    CountDownManager countDowns;
};

class IdleLoader final : public AppLoader {
    std::unique_ptr<App> CreateApp() override { return std::make_unique<IdleApp>(); }
};
}

static void EmptyFrameOfTheApplication(benchmark::State& state)
{
    const std::string folder = "/tmp/benchmarks_application";
    Application::SetFolders(folder, folder);
    Preferences::Open(folder + "/preferences");
    DB::Open(folder + "/save");
    Node::Create("Loader")->Add<IdleLoader>();
    for (int i = 0; i < 200; ++i)
        StepFrame(0.02);

    const long before = AllocationCount();
    const Comparison limit(state, "of_20_microseconds", 20e-6);
    for (auto _ : state)
        StepFrame(1e-6);
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
    Scene::Clear();
}
BENCHMARK(EmptyFrameOfTheApplication)->Unit(benchmark::kMicrosecond)->Iterations(100'000);
