#include "engine/Engine.h"
#include "framework/CountDownManager.h"
#include "framework/LocalizationManager.h"
#include "framework/NetCheckSetting.h"
#include "framework/Resources.h"
#include "framework/app/TestApp.h"
#include "support/ContentSet.h"
#include "support/TestServer.h"

#include <atomic>

using testing::ElementsAre;

namespace {

std::string TextOf(const char* asset)
{
    const TextAsset* text = GameBundleManager::GetTextAsset(asset);
    return text ? text->Text() : "";
}

class HomeMap : public State {
public:
    std::vector<std::string> loaded;

protected:
    void OnFirstLoadStart() override
    {
        SubscribeBundle("ui/ui_hud", true);
        SubscribeBundle("room/room1", true);
        SubscribeBundleWitchCondition(
            "ui/ui_event", [] { return false; }, true);
        SetMinLoadTime(1);
        LoadSubscribeBundles();
    }
    void OnSecondLoadStart() override
    {
        UnLoadAllSubscribeBundle(false);
        LoadSubscribeBundles();
    }
    void OnSubscribeBundleLoadComplete(std::string_view bundle, int, int) override
    {
        loaded.emplace_back(bundle);
    }
};

class StartScreens : public State {
protected:
    void OnFirstLoadStart() override
    {
        SubscribeBundle("language/English", true);
        LoadSubscribeBundles();
    }
    void OnSubscribeBundleLoadComplete(std::string_view, int, int) override { LocalizationManager::Load(); }
    Routine OnLoadComplete() override
    {
        welcome = LocalizationManager::GetLocalizationStr("Welcome");
        co_await Seconds(0.5f);
        App::Instance()->ChangeState(std::make_unique<HomeMap>());
    }

public:
    std::string welcome;
};

// A small game: it welcomes the player, shows the map, gives energy every ten seconds, and celebrates each
// time.
class SampleApp : public App {
public:
    SampleApp()
        : App(MainUpdate::Update)
    {
        notes.clear();
    }
    static inline std::string server;
    static inline std::vector<std::string> notes; // they outlive it

protected:
    void OnInit(AppLoader&) override
    {
        GameBundleManager::Init(BundleServerType(), server, {});
        countDowns.Load();
        countDowns.OnComplete("Energy", CountDownManager::CountDownType::Local, [this] { Celebrate(); });
        countDowns.StartCountDown("Energy", 10, CountDownManager::CountDownType::Local);
        ChangeState(std::make_unique<StartScreens>());
    }
    void OnUpdate() override { countDowns.Update(); }
    void OnPause(int) override { notes.push_back("pause"); }
    void OnQuit() override { notes.push_back("quit"); }

private:
    void Celebrate()
    {
        countDowns.StartCountDown("Energy", 10, CountDownManager::CountDownType::Local);
        FlowManager& flows = GlobalFlowManager();
        flows.Begin("Energy");
        flows.Charge("stars").Then([this] {
            notes.push_back("stars");
            ExecNextFrame([this] { GlobalFlowManager().GoToNextFlow(); });
        });
        flows.Charge("window").Then([this] {
            notes.push_back("window");
            GlobalFlowManager().GoToNextFlow();
        });
        flows.End();
    }

    CountDownManager countDowns;
};

class SampleLoader : public AppLoader {
    std::unique_ptr<App> CreateApp() override { return std::make_unique<SampleApp>(); }
};

class SampleAppTest : public AppFixture {
protected:
    ~SampleAppTest() override
    {
        Scene::Clear();
        Http::Stop();
        GameBundleManager::Shutdown();
        Resources::Clear();
    }
    SampleApp& Start()
    {
        Application::SetFolders(folder / "data", folder / "content");
        Node::Create("Loader")->Add<SampleLoader>();
        return static_cast<SampleApp&>(*App::Instance());
    }
    // Game time goes on while files and answers are awaited.
    static void Play(double seconds)
    {
        for (double played = 0; played < seconds; played += 0.05) {
            StepFrame(0.05);
            while (Http::RunningCount() > 0 || BackgroundWork::RunningCount() > 0) {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                StepFrame(0.001);
            }
        }
    }
};

const std::map<std::string, std::string> Content {
    { "language/English", R"({ "LocalizationItems": [{ "Key": "Welcome", "Value": "Hello!" }] })" },
    { "ui/ui_hud", "old" },
    { "room/room1", "old" },
    { "ui/ui_event", "old" },
};

TEST_F(SampleAppTest, PlaysWithoutAServer)
{
    ContentSet(Content).WriteTo(folder / "content");
    SampleApp::server = "http://127.0.0.1:1";
    SampleApp& app = Start();
    Play(5);
    EXPECT_EQ(app.GetState<StartScreens>()->welcome, "Hello!");
    EXPECT_EQ(app.GetState<StartScreens>()->GetFlow(), State::StateFlow::Unload);
    ASSERT_EQ(app.CurentState(), app.GetState<HomeMap>());
    EXPECT_TRUE(app.CurentState()->IsComplete());
    EXPECT_THAT(app.GetState<HomeMap>()->loaded, testing::UnorderedElementsAre("ui/ui_hud", "room/room1"));
    EXPECT_EQ(TextOf("room1"), "old");
    EXPECT_EQ(TextOf("ui_event"), "");

    Play(20);
    Scene::SendPause(true);
    Scene::SendQuit();
    EXPECT_THAT(SampleApp::notes, ElementsAre("stars", "window", "stars", "window", "pause", "quit"));
}

TEST_F(SampleAppTest, UsesNewerContentAtTheNextLoad)
{
    ContentSet(Content).WriteTo(folder / "content");
    const ContentSet newer({ { "ui/ui_hud", "new" } });
    const BundleUpgradeConfig config {
        .upgradeVersion = 1, .maxVersion = 9, .upgradeBundles = { "ui/ui_hud" }
    };
    TestServer server;
    const auto serve = [&server](const std::string& path, const std::string& bytes) {
        server.Get(path, [bytes](const auto&, auto& response) {
            response.set_content(bytes, "application/octet-stream");
        });
    };
    serve("/ping", "");
    // The news comes once the game plays with what it has.
    std::atomic<bool> isPlaying = false;
    server.Get("/upgrade/android/upgrade_config.json", [&](const auto&, auto& response) {
        isPlaying.wait(false);
        response.set_content(RecordText(config), "application/json");
    });
    serve("/upgrade/android/Android", RecordText(newer.manifest));
    serve("/upgrade/android/BundleStructure.json", RecordText(newer.structure));
    serve("/upgrade/android/ui/ui_hud", newer.files.at("ui/ui_hud"));
    NetCheckSetting netCheck;
    netCheck.targets = { { "google", server.Url("/ping") } };
    Files::Write(folder / "content/resources/NetCheckSetting.json", RecordText(netCheck));
    Device::PretendNetwork(Reachability::LocalNetwork);

    SampleApp::server = server.Url();
    SampleApp& app = Start();
    for (int frames = 0; frames < 2000 && TextOf("ui_hud").empty(); ++frames) {
        StepFrame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    isPlaying = true;
    isPlaying.notify_all();
    Play(5);
    EXPECT_EQ(app.Net(), App::NetState::Wifi);
    EXPECT_EQ(TextOf("ui_hud"), "old");
    app.ReloadState(std::make_unique<HomeMap>());
    Play(2);
    EXPECT_EQ(TextOf("ui_hud"), "new");
    EXPECT_EQ(TextOf("room1"), "old");
}

}
