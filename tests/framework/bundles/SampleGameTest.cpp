#include "engine/Engine.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Scene.h"
#include "framework/AppLoader.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/Resources.h"
#include "framework/State.h"
#include "local_services/ContentFiles.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gtest/gtest.h>

namespace {

// A small game: two states that each show the text of a bundle of theirs.
class SampleState : public State {
public:
    explicit SampleState(std::string bundleName)
        : bundle(std::move(bundleName))
    {
    }
    std::string shown;

private:
    void OnFirstLoadStart() override
    {
        SubscribeBundle(bundle, true);
        LoadSubscribeBundles();
    }
    void OnSecondLoadStart() override { LoadSubscribeBundles(); }
    Routine OnLoadComplete() override
    {
        shown = GameBundleManager::GetTextAsset(bundle.substr(bundle.find('/') + 1))->Text();
        co_return;
    }
    void OnUnLoad() override { UnLoadAllSubscribeBundle(false); }

    std::string bundle;
};
struct StartScreen : SampleState {
    StartScreen()
        : SampleState("ui/start")
    {
    }
};
struct HomeScreen : SampleState {
    HomeScreen()
        : SampleState("ui/home")
    {
    }
};

struct SampleLoader : AppLoader {
    std::unique_ptr<App> CreateApp() override { return std::make_unique<App>(App::MainUpdate::Update); }
};

class SampleGameTest : public testing::Test {
protected:
    SampleGameTest()
    {
        GameDebug::CloseLog(true);
        Device::PretendNetwork(Reachability::LocalNetwork);
        ContentSet({ { "ui/start", "start 1" }, { "ui/home", "home 1" } }).WriteTo(folder / "content");
    }
    ~SampleGameTest() override
    {
        Stop();
        GameDebug::CloseLog(false);
    }
    static void Stop()
    {
        Http::Stop();
        Scene::Clear();
        Routine::StopAll();
        GameBundleManager::Shutdown();
        Resources::Clear();
    }
    void Launch(const std::string& serverUrl)
    {
        Stop();
        Application::SetFolders(folder / "data", folder / "content");
        Preferences::Open(folder / "data/preferences");
        DB::Open(folder / "data/save");
        Node::Create("Loader")->Add<SampleLoader>();
        GameBundleManager::Init(GameBundleManager::RemoteServerType::Release, serverUrl, {});
    }
    // Changes to a state and answers what it shows.
    template <class T> static std::string Show()
    {
        App::Instance()->ChangeState(std::make_unique<T>());
        while (!App::Instance()->GetState<T>() || !App::Instance()->GetState<T>()->IsComplete())
            StepFrame(0.01);
        return App::Instance()->GetState<T>()->shown;
    }
    void PublishUpgrade(const ContentSet& content)
    {
        for (const auto& [bundle, bytes] : content.files)
            Files::Write(folder / "server/" + bundle, bytes);
        Files::Write(folder / "server/Android", RecordText(content.manifest));
        Files::Write(folder / "upgrades.json",
            R"({"upgradeVersion":1,"minVersion":1,"maxVersion":9,"upgradeBundles":["ui/start","ui/home"]})");
    }
    static void FetchUpgrade()
    {
        bool isOver = false;
        GameBundleManager::OnHotUpgradeComplete.Add([&] { isOver = true; });
        GameBundleManager::OnErrorHappen.Add([&](const auto&) { isOver = true; });
        GameBundleManager::DetectVersion();
        while (!isOver)
            StepFrame(0.01);
    }

    TestFolder folder;
};

TEST_F(SampleGameTest, NewerBundlesArriveWhileItRunsAndStayWithoutTheServer)
{
    PublishUpgrade(ContentSet({ { "ui/start", "start 2" }, { "ui/home", "home 2" } }));
    auto server = std::make_unique<TestServer>();
    ServeContent(*server, folder / "server", folder / "upgrades.json");
    const std::string url = server->Url();

    Launch(url);
    EXPECT_EQ(Show<StartScreen>(), "start 1");
    FetchUpgrade();
    EXPECT_EQ(GameBundleManager::GetTextAsset("start")->Text(), "start 1");
    EXPECT_EQ(Show<HomeScreen>(), "home 2");
    EXPECT_EQ(Show<StartScreen>(), "start 2");

    server.reset();
    Launch(url);
    EXPECT_EQ(Show<HomeScreen>(), "home 2");
}

TEST_F(SampleGameTest, AlteredBytesNeverReplaceTheOldContent)
{
    ContentSet altered({ { "ui/start", "start 2" }, { "ui/home", "home 2" } });
    for (auto& [bundle, bytes] : altered.files)
        bytes.back() ^= 1;
    PublishUpgrade(altered);
    TestServer server;
    ServeContent(server, folder / "server", folder / "upgrades.json");
    Launch(server.Url());
    FetchUpgrade();
    EXPECT_EQ(Show<StartScreen>(), "start 1");
    EXPECT_EQ(Show<HomeScreen>(), "home 1");
}

}
