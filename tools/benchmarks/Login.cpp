// Nobody waits for outside services: whatever they do, the login comes as soon.
#include "Login.h"

#include "Process.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "local_services/PlayerServices.h"
#include "local_services/Trouble.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/MergeProjectSetting.h"
#include "shell/StartGame.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <httplib.h>
#include <thread>

namespace {
constexpr double LongestWait = 60; // seconds

// Adverts from a service that is as bad as the servers.
class TroubledAds final : public AdMediation {
public:
    explicit TroubledAds(bool isReady_)
        : isReady(isReady_)
    {
    }
    void Start(const std::string&, Listener& newListener) override
    {
        listener = &newListener;
        // Answers from within Start, so the listener has to be stored first. When not ready, the
        // listener never hears anything about the start.
        if (isReady)
            listener->OnReady("US");
    }
    void SetConsent(bool) override { }
    void Load(AdType type, const std::string& unitId) override
    {
        listener->OnLoadFailed(type, unitId, { "Refused", "" });
    }
    bool IsReady(AdType, const std::string&) const override { return false; }
    void Show(AdType, const std::string&) override { }

private:
    bool isReady;
    Listener* listener = nullptr;
};

// The address of a server for players, which is never stopped.
std::string Serve(std::string_view services)
{
    // Not deleted, as the detached thread uses it until the process ends.
    auto* server = new httplib::Server;
    ServePlayers(*server, "US", "");
    if (services != "usual")
        MakeTrouble(*server, services == "silent" ? "silence" : services == "refused" ? "refuse" : "drip");
    // Binding comes before the thread starts, so the port is already known when the address is put
    // together.
    const int port = server->bind_to_any_port("127.0.0.1");
    std::thread([server] { server->listen_after_bind(); }).detach();
    return "http://127.0.0.1:" + std::to_string(port);
}

void UseServices(std::string_view services)
{
    if (services == "usual")
        return;
    // Only "refused" gets adverts that report ready and then fail at each load. With "silent" and
    // "slow" they never report ready.
    OutsideServices::Make = [isReady = services == "refused"] {
        OutsideServices made = OutsideServices::Local();
        made.ads = std::make_unique<TroubledAds>(isReady);
        return made;
    };
}
}

void MeasureLogin(std::string_view services)
{
    // The time starts before the game and the server are set up, so both count as waiting.
    const auto start = std::chrono::steady_clock::now();
    UseServices(services);
    EngineOptions options = DefaultOptions();
    options.offscreen = true;
    options.sound = false;
    options.dataFolder = std::filesystem::temp_directory_path() / "benchmarks_login";
    // An earlier run's data would change what the game has to do until the login, so it starts
    // with an empty folder.
    std::filesystem::remove_all(options.dataFolder);
    const std::unique_ptr<Engine> engine = StartGame(options);
    MergeProjectSetting::GetCurrent()->serviceUrl = Serve(services);

    const Node* login = nullptr;
    double seconds = 0;
    // Gives up after LongestWait and then tells a time of at least that, which StartToLogin takes
    // for a failure.
    while ((!login || !login->IsActiveInHierarchy()) && seconds < LongestWait) {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
        // The game moves on by the time that really passed, since seconds still holds the time of
        // the previous frame: after 2 and now 2.25 seconds, the step is 0.25.
        engine->SkipFrame(passed.count() - std::exchange(seconds, passed.count()));
        login = Scene::Find("BtnLogin");
    }
    Tell(seconds);
    std::_Exit(0); // the server would hold it up
}

static void StartToLogin(benchmark::State& state, const char* services)
{
    for (auto _ : state) {
        // MeasureLogin ends the process it runs in, so it cannot be called from here directly.
        const double seconds = RunAgain({ "--login", services });
        if (seconds == 0 || seconds >= LongestWait)
            return state.SkipWithError("there is no login");
        // With UseManualTime, only this time counts, not what starting the other process costs.
        state.SetIterationTime(seconds);
    }
}
BENCHMARK_CAPTURE(StartToLogin, usual, "usual")->UseManualTime()->Unit(benchmark::kSecond)->Iterations(5);
BENCHMARK_CAPTURE(StartToLogin, silent, "silent")->UseManualTime()->Unit(benchmark::kSecond)->Iterations(5);
BENCHMARK_CAPTURE(StartToLogin, refused, "refused")->UseManualTime()->Unit(benchmark::kSecond)->Iterations(5);
BENCHMARK_CAPTURE(StartToLogin, slow, "slow")->UseManualTime()->Unit(benchmark::kSecond)->Iterations(5);
