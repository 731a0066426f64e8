#include "framework/bundles/ContentTest.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

TEST_F(ContentTest, WhatIsPackedNeedsNoServer)
{
    ContentSet({ { "ui/Hud", "one" }, { "ui/shop", "two" } }).WriteTo(folder / "content");
    Device::PretendNetwork(Reachability::None);
    Launch();
    std::vector<std::string> completed;
    auto& request = Manager::LoadBundle("ui/Hud", true);
    request.SetGroup("Map")
        .OnComplete([&](const BundleRequest& done) { completed.push_back(done.GetGroup()); })
        .Start();
    Manager::LoadBundle("ui/Hud", true)
        .OnComplete([&](const auto&) { completed.push_back("twice"); })
        .Start();
    Settle();
    EXPECT_THAT(completed, ElementsAre("Map"));
    EXPECT_TRUE(Manager::HasLoaded("ui/Hud"));
    EXPECT_EQ(Manager::GetTextAsset("HUD")->Text(), "one");
    EXPECT_EQ(Manager::GetResBundle("hud"), "ui/Hud");
    EXPECT_EQ(Manager::GetAsset<TextAsset>("ui/Hud", "hud")->Text(), "one");
    EXPECT_EQ(Manager::GetAsset<Template>("hud"), nullptr);
    EXPECT_EQ(Manager::GetTextAsset("shop"), nullptr);
    EXPECT_EQ(Manager::GetSprite(""), nullptr);

    const Ref<TextAsset> held = Manager::GetTextAsset("hud");
    Manager::UnLoad("ui/Hud");
    EXPECT_FALSE(held);
    EXPECT_EQ(Manager::GetTextAsset("hud"), nullptr);
    EXPECT_TRUE(Manager::ExistInLocal("ui/Hud"));
    EXPECT_FALSE(Manager::ExistInLocal("ui/other"));
    EXPECT_EQ(&Manager::DownloadBundle("ui/shop"), &BundleRequest::Empty());

    Preferences::SetString("LocalBundleVersions", "{ cut sho");
    Launch();
    EXPECT_EQ(Read("ui/Hud"), "one");
    Files::Write(folder / "content/bundles/Android", "{ cut sho");
    Launch();
    EXPECT_EQ(Read("ui/Hud"), "one");
}

TEST_F(ContentTest, NamesFromAServerStayInsideTheCache)
{
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    ContentSet evil({ { "../../escaped", "x" } });
    evil.manifest.bundles.push_back({ "ui/hud", "../../../escaped", {} });
    server.PutUpgrade(evil, UpgradeOf({ "../../escaped", "/tmp/escaped", "ui/hud" }));
    Launch();
    Manager::DetectVersion();
    Settle();
    EXPECT_THAT(upgrades, ElementsAre());
    EXPECT_THAT(errors, HasSubstr("../../escaped"));
    Stop();
    BackgroundWork::WaitForAll();
    EXPECT_THAT(Files::List(folder / ""), ElementsAre("content", "data"));

    BundleUpgradeConfig config = UpgradeOf({});
    config.upgradeBundleStructureVersion = 5;
    server.PutUpgrade(evil, config);
    Launch();
    Manager::DetectVersion();
    Settle();
    EXPECT_EQ(BundleStructure::UpgradedBundleStructure(), "");
}

// The newer version is fetched again at once, as the player's items may need it. What is packed stands in.
TEST_F(ContentTest, ALostDownloadComesFromTheServerOrElseFromThePackage)
{
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    const ContentSet newer({ { "ui/hud", "new" } });
    const std::string cached = BundleCache::PathOf("ui/hud", newer.manifest.bundles[0].hash);
    server.PutUpgrade(newer, UpgradeOf({ "ui/hud" }));
    Launch();
    Upgrade();
    Files::Write(BundleCache::PathOf("ui/hud", newer.manifest.bundles[0].hash), "damaged");
    Launch();
    EXPECT_EQ(Read("ui/hud"), "new");

    Files::Remove(folder / "data/bundles");
    server.Put("/upgrade/android/ui/hud", "altered");
    Launch();
    EXPECT_EQ(Read("ui/hud"), "old");
    Device::PretendNetwork(Reachability::None);
    Launch();
    EXPECT_EQ(Read("ui/hud"), "old");

    Device::PretendNetwork(Reachability::LocalNetwork);
    server.PutUpgrade(newer, UpgradeOf({ "ui/hud" }));
    Launch();
    Upgrade();
    EXPECT_EQ(Read("ui/hud"), "new");
}

TEST_F(ContentTest, ALoadGoesOnWhenTheNetworkIsBack)
{
    Clock::UseVirtualTime(0);
    ContentSet content({ { "ui/hud", "x" } });
    content.Add("ui/far", "far", { .isPacked = false }).WriteTo(folder / "content");
    server.Put("/release/android/1/ui/far", "altered");
    Launch();
    int loaded = 0;
    Manager::LoadBundle("ui/far", true).OnComplete([&](const auto&) { ++loaded; }).Start();
    Settle();
    EXPECT_THAT(failures, ElementsAre("ui/far"));
    server.Put("/release/android/1/ui/far", content.files["ui/far"]);
    Device::PretendNetwork(Reachability::None);
    Clock::BeginFrame(60);
    Settle();
    EXPECT_EQ(loaded, 0);
    Device::PretendNetwork(Reachability::LocalNetwork);
    Settle();
    EXPECT_EQ(loaded, 1);
}

// Preferences of older builds have no checksum; nothing in them may stand between the game and its content.
TEST_F(ContentTest, NoDamageToThePreferencesLocksTheGame)
{
    ContentSet content({ { "ui/hud", "old" } });
    content.Add("ui/far", "far", { .isPacked = false }).WriteTo(folder / "content");
    server.Put("/release/android/1/ui/far", content.files["ui/far"]);
    server.PutUpgrade(ContentSet({ { "ui/hud", "new" } }), UpgradeOf({ "ui/hud" }));
    Launch();
    Upgrade();
    ASSERT_EQ(Read("ui/hud") + Read("ui/far"), "newfar");
    Stop();
    BackgroundWork::WaitForAll();
    const std::string file = folder / "data/preferences";
    std::string whole = *Files::Read(file);
    const std::size_t checksum = whole.find(" \"checksum\"");
    whole.erase(checksum, whole.find('\n', checksum) + 1 - checksum);
    for (std::size_t bit = 0; bit < whole.size() * 8; bit += 149) {
        std::string damaged = whole;
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ 1 << bit % 8);
        Files::Remove(file + ".old");
        Files::Write(file, damaged);
        Launch();
        ASSERT_THAT(Read("ui/hud"), testing::AnyOf("new", "old")) << damaged;
        ASSERT_EQ(Read("ui/far"), "far") << damaged;
        Stop();
        BackgroundWork::WaitForAll();
        for (const char* aside : { ".broken", ".broken2" })
            Files::Remove(file + aside);
    }
}

TEST_F(ContentTest, UnpackedBundlesComeFromTheFirstServerThatHasThem)
{
    ContentSet content({ { "ui/hud", "x" } });
    content.Add("room/room1", "room", { .isPacked = false })
        .Add("dialogroom/room1", "talk", { .isPacked = false });
    content.WriteTo(folder / "content");
    ContentServer backup;
    const std::string path = "/release/android/1/room/room1";
    server.Put(path, "altered");
    backup.Put("/cdn" + path, content.files["room/room1"]);
    server.Put("/release/android/1/dialogroom/room1", content.files["dialogroom/room1"]);
    Launch({ backup.Url("/cdn") });

    EXPECT_FALSE(Manager::ExistInLocal("room/room1"));
    std::string group;
    Manager::DownloadBundle("room/room1")
        .SetGroup("NextRoom")
        .OnComplete([&](const auto& r) { group = r.GetGroup(); })
        .Start();
    Manager::DownloadBundle("dialogroom/room1").Start();
    EXPECT_TRUE(Manager::IsDownloadingBundle("room/room1"));
    Settle();
    EXPECT_EQ(server.CountOf(path), 4);
    EXPECT_EQ(group, "NextRoom");
    EXPECT_TRUE(Manager::ExistInLocal("room/room1"));
    EXPECT_FALSE(Manager::HasLoaded("room/room1"));

    server.stop();
    backup.stop();
    Preferences::Delete("LocalBundleVersions"); // the list is made anew from what is packed
    Launch();
    EXPECT_EQ(Read("room/room1"), "room");
    Manager::UnLoad("room/room1");
    EXPECT_EQ(Read("dialogroom/room1"), "talk");
}

TEST_F(ContentTest, AServerWithoutTheFileIsAskedOnce)
{
    ContentSet({ { "ui/hud", "x" } }).Add("ui/far", "far", { .isPacked = false }).WriteTo(folder / "content");
    Launch();
    std::vector<std::string> errorsHeard;
    Manager::OnBundleErrorHappen.Add(
        [&](const BundleRequest& r) { errorsHeard.push_back(r.GetBundleName()); });
    EXPECT_EQ(Read("ui/far"), "");
    EXPECT_EQ(server.CountOf("/release/android/1/ui/far"), 1);
    EXPECT_THAT(errorsHeard, ElementsAre("ui/far"));
    EXPECT_THAT(failures, ElementsAre("ui/far"));
    EXPECT_EQ(Manager::GetProgress(State::Download), 1);
}

TEST_F(ContentTest, AServerThatNeverAnswersHoldsNothingUp)
{
    ContentSet({ { "ui/hud", "x" } }).WriteTo(folder / "content");
    TestServer silent;
    std::atomic<bool> isOver = false;
    silent.Get(".*", [&](const auto&, auto&) {
        while (!isOver)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    });
    Launch();
    Manager::Init(Manager::RemoteServerType::Release, silent.Url(), {});
    Manager::DetectVersion();
    Manager::LoadBundle("ui/hud", true).Start();
    while (!Manager::HasLoaded("ui/hud"))
        Manager::Update();
    EXPECT_EQ(Http::RunningCount(), 1);
    isOver = true;
}
}
