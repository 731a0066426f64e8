// How long players wait for the home, and how smoothly the board plays.
#include "Play.h"

#include "Allocations.h"
#include "PlayedGame.h"
#include "Process.h"
#include "Sight.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/client/CloudInitializing.h"
#include "engine/files/Preferences.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "framework/DB.h"
#include "local_services/cloud/CloudServer.h"
#include "shell/DialogManager.h"
#include "shell/LocalUser.h"
#include "shell/StartGame.h"
#include "support/TestServer.h"
#include "ui/AgileManager.h"

#include <benchmark/benchmark.h>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>

namespace {
constexpr double FrameSeconds = 1 / 60.0;
constexpr double Patience = 20;

double Now()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Plays in real time, about 60 frames a second, and keeps the longest and the summed time of the
// frames since StartCounting. Only Frame feeds these numbers: what is run directly through Game is
// neither counted nor slowed down.
class Player {
public:
    explicit Player(const std::string& dataFolder)
    {
        EngineOptions options = DefaultOptions();
        options.offscreen = true;
        options.sound = false;
        options.dataFolder = dataFolder;
        game = StartGame(options);
    }

    void Frame()
    {
        const double begin = Now();
        // The step is the time since the previous frame began. After a standstill of 2 seconds,
        // the game still moves on by only 0.3.
        game->RunFrame(std::min(begin - last, 0.3));
        last = begin;
        // Taken before the sleep, so the numbers hold work only. A frame of 5 ms counts as 5 ms
        // and then sleeps for about 11.7.
        const double took = Now() - begin;
        longest = std::max(longest, took);
        sum += took;
        ++count;
        if (took < FrameSeconds)
            std::this_thread::sleep_for(std::chrono::duration<double>(FrameSeconds - took));
    }
    void Wait(double seconds)
    {
        for (const double end = Now() + seconds; Now() < end;)
            Frame();
    }
    // Answers how long it took until it could be tapped.
    double WaitFor(const char* name)
    {
        // Looks before it runs a frame, so something that can be tapped already costs no frame.
        // FindTouchable throws until then; once Patience is over, its own error goes on to the
        // caller.
        const double begin = Now();
        while (true) {
            try {
                Sight::FindTouchable(name);
                return Now() - begin;
            } catch (const std::runtime_error&) {
                if (Now() - begin > Patience)
                    throw;
                Frame();
            }
        }
    }
    void WaitUntil(const std::function<bool()>& condition)
    {
        // The frame is the step of the loop, so the condition is asked again after each one, and
        // not a single frame runs if it holds at once.
        for (const double end = Now() + Patience; !condition(); Frame())
            if (Now() > end)
                throw std::runtime_error("it takes too long");
    }
    void Tap(const char* name)
    {
        // Throws if the button cannot be touched now, so call WaitFor first when it may still be
        // on its way.
        const Vec2 place = Sight::FindTouchable(name);
        Input::FingerDown(0, place);
        // The finger stays down over at least one frame, and one more frame follows the release.
        // All of these are counted, so StartCounting goes before Tap where the opening itself is
        // measured.
        Wait(0.05);
        Input::FingerUp(0, place);
        Frame();
    }
    void StartCounting()
    {
        longest = sum = 0;
        count = 0;
    }
    // Needs at least one frame since StartCounting, otherwise it divides zero by zero.
    double MeanFrame() const { return sum / count; }
    double LongestFrame() const { return longest; }
    Engine& Game() { return *game; }

private:
    std::unique_ptr<Engine> game;
    double last = Now(), longest = 0, sum = 0;
    int count = 0;
};
}

// Seconds for a frame in which a hundred objects pop up.
static double SecondsToAnimateHundred(Engine& game)
{
    // Only the first 10 frames after each start are timed, a sixth of a second of the animation,
    // and the mean is taken over the 100 frames of all rounds.
    constexpr int Rounds = 10, Frames = 10;
    std::vector<Node*> objects;
    for (int i = 0; i < 100; ++i)
        objects.push_back(Node::CreateRect("Object", Scene::Find("PopUp")));
    double seconds = 0;
    for (int round = 0; round < Rounds; ++round) {
        for (Node* object : objects)
            AgileManager::Mode2("UI_Btn_Show", object).Play();
        const double begin = Now();
        for (int i = 0; i < Frames; ++i)
            game.SkipFrame(FrameSeconds);
        seconds += Now() - begin;
        // If nothing plays any more, some of the timed frames had nothing to animate and the mean
        // would look too good.
        if (!AgileManager::IsPlaying())
            throw std::runtime_error("the animation is too short to be measured");
        // Lets the animations run on for 100 untimed frames, 1.67 seconds, before the next round
        // starts them anew.
        for (int i = 0; i < 100; ++i)
            game.SkipFrame(FrameSeconds);
    }
    // PlayAndMeasure goes on with the same game, so the objects must not stay in its scene.
    for (Node* object : objects)
        object->Destroy();
    return seconds / Rounds / Frames;
}

// The longest frame while a save of 1 MB goes to the cloud, and while it is fetched and looked at.
static std::pair<double, double> SendAndFetchSave(Player& player)
{
    CloudServer cloud { ":memory:" };
    TestServer server;
    cloud.Serve(server);
    CloudInitializing::SetUrl(server.Url());
    // 1000 values of 1000 letters make the 1 MB, and have to be there before the upload.
    for (int i = 0; i < 1000; ++i)
        DB::SetString("Filling" + std::to_string(i), std::string(1000, 'x'));
    Preferences::SetString("LocalPlayer_google", "Anna");
    SocialLoginManager::Instance()->Login({}, {}, SocialPlatform::Google);
    // Keeps the frames of the login out of the measurement that follows.
    player.Wait(3);

    bool hasEnded = false;
    player.StartCounting();
    MergeSyncAdapter::Instance()->ForceUploadToCloud();
    player.Wait(2);
    const double sending = player.LongestFrame();
    player.StartCounting();
    MergeSyncAdapter::Instance()->SetNeedSyncToClient(true, [&](bool) { hasEnded = true; });
    player.WaitUntil([&] { return hasEnded; });
    const double fetching = player.LongestFrame();

    std::size_t size = 0;
    CloudLoginManager::Instance()->DownLoadSave([&](const std::string& save) { size = save.size(); }, {});
    // Not measured. The filling alone is 1,000,000 letters, so a bigger save shows that all of it
    // can have arrived in the cloud.
    player.WaitUntil([&] { return size > 1'000'000; });
    return { sending, fetching };
}

void PlayAndMeasure(const std::string& file)
{
    std::ofstream results(file);
    results << std::unitbuf; // what was measured stays when something goes wrong
    const std::string data = file + ".data";
    // Taken before the player is made, so starting the game is part of the time until the login.
    const double start = Now();
    {
        // The inner block ends the game before its folder is removed.
        Player player(data);
        player.WaitFor("BtnLogin");
        // Results are shares of the limit in their name: a login after 1.2 seconds gives 0.8.
        results << "login_of_1.5_seconds " << (Now() - start) / 1.5 << "\n";
        player.Wait(1);
        player.Tap("BtnLogin");
        const double login = Now();
        while (!DialogManager::Instance())
            player.Frame();
        SkipStoryAndLessons();
        player.WaitFor("ButtonStart");
        results << "map_of_2_seconds " << (Now() - login) / 2 << "\n";
        results << "read_by_then_of_15_megabytes " << BytesRead() / 15e6 << "\n";
        player.Wait(3);
        // Opens the board and leaves it again, so that the opening measured below is not the
        // first.
        for (const char* button : { "ButtonStart", "ButtonBack" }) { // Openings.cpp measures the first time
            player.WaitFor(button);
            player.Tap(button);
            player.Wait(2);
        }
        player.StartCounting();
        player.Tap("ButtonStart");
        player.Wait(2);
        // Kept as the yardstick for the shop and the cloud, which are compared with this frame and
        // not with a fixed time.
        const double board = player.LongestFrame();
        results << "opening_the_board_of_16_ms " << board / 0.016 << "\n";
        // Counts anew, so the frames of the opening do not raise the mean of the board at rest.
        player.StartCounting();
        player.Wait(2);
        results << "board_frame_of_16_ms " << player.MeanFrame() / 0.016 << "\n";
        constexpr int Frames = 500;
        const double begin = Now();
        const long allocations = AllocationCount();
        // Goes past Frame, without its sleep, so the time divided by Frames is pure work: 0.4
        // seconds for 500 frames are 0.8 ms.
        for (int i = 0; i < Frames; ++i)
            player.Game().SkipFrame(FrameSeconds);
        results << "board_update_of_1_ms " << (Now() - begin) / Frames / 0.001 << "\n";
        results << "allocations_in_a_frame " << static_cast<double>(AllocationCount() - allocations) / Frames
                << "\n";

        results << "hundred_animations_of_0.3_ms " << SecondsToAnimateHundred(player.Game()) / 0.0003 << "\n";

        player.StartCounting();
        player.Tap("ButtonLevel");
        player.Wait(1);
        results << "opening_a_window_of_16_ms " << player.LongestFrame() / 0.016 << "\n";

        player.Tap("ButtonClose");
        player.Wait(1);
        LocalUser::Current().mergeLevel = 12; // all of the shop is open
        player.StartCounting();
        player.Tap("ButtonShop");
        player.Wait(1);
        results << "opening_the_shop_of_opening_the_board " << player.LongestFrame() / board << "\n";

        TellMemory(); // the servers that come now are not the game's
        const auto [sending, fetching] = SendAndFetchSave(player);
        results << "sending_1_MB_of_opening_the_board " << sending / board << "\n";
        results << "fetching_1_MB_of_opening_the_board " << fetching / board << "\n";
    }
    std::filesystem::remove_all(data);
}

static void PlayTheGame(benchmark::State& state)
{
    const std::string file = std::filesystem::temp_directory_path() / "benchmarks_play";
    double memory = 0;
    // The ratios come back through the file, the memory as the answer of RunAgain, where 0 stands
    // for a failed run.
    for (auto _ : state)
        memory = RunAgain({ "--play", file });
    if (memory == 0)
        return state.SkipWithError("the game cannot be played");
    state.counters["memory_of_150_megabytes"] = memory / 150e6;
    std::ifstream results(file);
    std::string name;
    // Takes pairs of a name and a number until the file ends, so a new result line in
    // PlayAndMeasure becomes a counter by itself, as long as its name has no spaces.
    for (double value = 0; results >> name >> value;)
        state.counters[name] = value;
}
BENCHMARK(PlayTheGame)->Unit(benchmark::kSecond)->Iterations(1)->UseRealTime();
