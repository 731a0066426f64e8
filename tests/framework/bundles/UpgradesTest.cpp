#include "framework/bundles/ContentTest.h"

using testing::ElementsAre;

namespace {

using UpgradesTest = ContentTest;

TEST_F(UpgradesTest, ANewerBundleIsUsedAtItsNextLoadAndAfterwardsWithoutTheServer)
{
    ContentSet({ { "ui/hud", "old" }, { "ui/shop", "old" } }).WriteTo(folder / "content");
    Launch();
    ASSERT_EQ(Read("ui/hud"), "old");
    server.PutUpgrade(ContentSet({ { "ui/hud", "new" } }), UpgradeOf({ "ui/hud" }));
    int completed = 0;
    Manager::OnHotUpgradeComplete.Add([&] { ++completed; });
    Manager::DetectVersion();
    Settle();
    EXPECT_THAT(upgrades, ElementsAre(Result::HotUpgrade));
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Manager::GetTextAsset("hud")->Text(), "old");
    EXPECT_EQ(Read("ui/hud"), "new");

    Manager::DetectVersion();
    Settle();
    EXPECT_EQ(upgrades.back(), Result::VersionNoMatch);
    server.stop();
    Launch();
    EXPECT_EQ(Read("ui/hud"), "new");
    EXPECT_EQ(Read("ui/shop"), "old");

    // A new build brings newer content of its own.
    ContentSet({ { "ui/hud", "newest" }, { "ui/shop", "old" } }).WriteTo(folder / "content");
    Launch();
    EXPECT_EQ(Read("ui/hud"), "newest");
}

TEST_F(UpgradesTest, WhateverAServerSendsTheOldContentStaysPlayable)
{
    const ContentSet newer({ { "ui/hud", "new" } });
    const std::string& bytes = newer.files.at("ui/hud");
    std::string altered = bytes;
    altered[altered.size() / 2] ^= 1;
    const std::string page = "<html>Please log in</html>";
    const std::string folderUrl = "/upgrade/android/";
    const struct {
        std::string file, content;
    } cases[] = {
        { "upgrade_config.json", page },
        { "upgrade_config.json", "{\"upgradeVersion\":\"many\"}" },
        { "upgrade_config.json", "{ broken }" },
        { "upgrade_config.json", " " },
        { "upgrade_config.json", std::string(9 << 20, ' ') },
        { "Android", page },
        { "Android", "{}" },
        { "ui/hud", page },
        { "ui/hud", altered },
        { "ui/hud", bytes.substr(0, bytes.size() / 2) },
        { "ui/hud", bytes + "more" },
        { "ui/hud", "" },
    };
    for (const auto& c : cases) {
        Files::Remove(folder / "data");
        ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
        server.PutUpgrade(newer, UpgradeOf({ "ui/hud" }));
        server.Put(folderUrl + c.file, c.content);
        Launch();
        Manager::DetectVersion();
        Settle();
        EXPECT_EQ(Read("ui/hud"), "old") << c.file << ": " << c.content.substr(0, 50);
        EXPECT_FALSE(BundleCache::IsCached("ui/hud", newer.manifest.bundles[0].hash));
        Launch();
        EXPECT_EQ(Read("ui/hud"), "old") << c.file << ": " << c.content.substr(0, 50);
    }
}

TEST_F(UpgradesTest, ANewCatalogueTakesEffectAtTheNextLaunch)
{
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    ContentSet newer({ { "ui/hud", "new" } });
    newer.Add("ui/event", "event", { .isPacked = false });
    BundleUpgradeConfig config = UpgradeOf({ "ui/hud", "ui/event" });
    config.upgradeBundleStructureVersion = 2;
    server.PutUpgrade(newer, config);

    server.Put("/upgrade/android/BundleStructure.json", "{}");
    Launch();
    Manager::DetectVersion();
    Settle();
    EXPECT_THAT(upgrades, ElementsAre(Result::NetError));
    Launch();
    EXPECT_EQ(Read("ui/hud"), "old");

    server.PutUpgrade(newer, config);
    Manager::DetectVersion();
    Settle();
    EXPECT_EQ(Manager::LocalBundleVersionNum(), 0);
    EXPECT_EQ(upgrades.size(), 1u);
    Launch();
    Manager::DetectVersion();
    Settle();
    EXPECT_EQ(upgrades.back(), Result::HotUpgrade);
    Launch();
    EXPECT_EQ(Read("ui/hud"), "new");
    EXPECT_EQ(Read("ui/event"), "event");
}

TEST_F(UpgradesTest, AForcedUpgradeEndsExactlyOnce)
{
    ContentSet({ { "ui/hud", "old" }, { "ui/shop", "old" } }).WriteTo(folder / "content");
    const ContentSet newer({ { "ui/hud", "new" } });
    server.PutUpgrade(newer, UpgradeOf({}, { "ui/hud" }));
    Launch();
    Manager::DetectVersion();
    Settle();
    EXPECT_THAT(upgrades, ElementsAre(Result::ForceUpgrade));

    int completed = 0, failed = 0;
    auto upgrade = [&] {
        ASSERT_TRUE(Manager::DetectForceUpgrade());
        Manager::StartForceUpgrade([&] { ++completed; }, [&](const auto&) { ++failed; });
        Settle();
    };
    const std::string file = "/upgrade/android/ui/hud";
    server.Put(file, "altered");
    Launch();
    upgrade();
    EXPECT_EQ(completed, 0);
    EXPECT_EQ(failed, 1);

    // A version that is on the device already ends the wait, too.
    server.Put(file, newer.files.at("ui/hud"));
    Files::Write(BundleCache::PathOf("ui/hud", newer.manifest.bundles[0].hash), newer.files.at("ui/hud"));
    Launch();
    const int requests = server.CountOf(file);
    upgrade();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(server.CountOf(file), requests);
    EXPECT_FALSE(Manager::DetectForceUpgrade());
    EXPECT_EQ(Read("ui/hud"), "new");

    // Nobody waits any more when another download fails later.
    Manager::LoadBundle("ui/none", true).Start();
    server.Put("/release/android/1/ui/shop", "altered");
    Files::Remove(folder / "content/bundles/ui/shop");
    EXPECT_EQ(Read("ui/shop"), "");
    EXPECT_THAT(failures, ElementsAre("ui/hud", "ui/shop"));
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(failed, 1);
}

TEST_F(UpgradesTest, AnUpgradedBundleThatIsNotPackedKeepsItsAddress)
{
    ContentSet content({ { "ui/hud", "x" } });
    content.Add("room/room1", "old", { .isPacked = false }).WriteTo(folder / "content");
    server.Put("/release/android/1/room/room1", content.files["room/room1"]);
    server.PutUpgrade(ContentSet({ { "room/room1", "new" } }), UpgradeOf({ "room/room1" }));
    Launch();
    Upgrade();
    ASSERT_EQ(Read("room/room1"), "new");

    Files::Remove(folder / "data/bundles");
    Device::PretendNetwork(Reachability::None);
    server.Put("/upgrade/android/room/room1", "altered");
    server.Put("/release/android/1/room/room1", "altered");
    Launch();
    EXPECT_EQ(Read("room/room1"), "");
    Device::PretendNetwork(Reachability::LocalNetwork);
    server.PutUpgrade(ContentSet({ { "room/room1", "new" } }), UpgradeOf({ "room/room1" }));
    Launch();
    EXPECT_EQ(Read("room/room1"), "new");

    // The server has moved on, and only the version of this build is left.
    Files::Remove(folder / "data/bundles");
    server.PutUpgrade(ContentSet({ { "room/room1", "newest" } }), {});
    server.Put("/release/android/1/room/room1", content.files["room/room1"]);
    Launch();
    EXPECT_EQ(Read("room/room1"), "old");
}

TEST_F(UpgradesTest, AnUpgradeThatWasCutShortGoesOnAtTheNextStart)
{
    ContentSet({ { "ui/hud", "old" }, { "ui/shop", "old" } }).WriteTo(folder / "content");
    const ContentSet newer({ { "ui/hud", "new" }, { "ui/shop", "new" } });
    const std::string folderUrl = "/upgrade/android/";
    server.PutUpgrade(newer, UpgradeOf({ "ui/hud", "ui/shop" }));
    server.Put(folderUrl + "Android", "");
    Launch();
    Upgrade();
    server.PutUpgrade(newer, UpgradeOf({ "ui/hud", "ui/shop" }));
    server.Put(folderUrl + "ui/shop", "altered");
    Launch();
    Upgrade();
    EXPECT_EQ(Manager::LocalBundleVersionNum(), 0);
    EXPECT_EQ(Read("ui/hud") + Read("ui/shop"), "oldold") << "half of an upgrade doesn't fit the rest";
    server.PutUpgrade(newer, UpgradeOf({ "ui/hud", "ui/shop" }));
    Launch();
    Upgrade();
    EXPECT_EQ(Read("ui/hud") + Read("ui/shop"), "newnew");
    EXPECT_EQ(server.CountOf(folderUrl + "ui/hud"), 1);
    EXPECT_EQ(Manager::LocalBundleVersionNum(), 1);
}

TEST_F(UpgradesTest, ACatalogueGoesWithItsNumber)
{
    ContentSet content({ { "ui/hud", "old" } });
    content.WriteTo(folder / "content");
    ContentSet newer({ { "ui/hud", "old" } });
    newer.Add("ui/event", "event", { .isPacked = false });
    BundleUpgradeConfig config = UpgradeOf({ "ui/event" });
    config.upgradeBundleStructureVersion = 2;

    // One that lacks what is packed would leave the game without it.
    server.PutUpgrade(ContentSet({ { "ui/event", "event" } }), config);
    Launch();
    Upgrade();
    EXPECT_THAT(upgrades, ElementsAre(Result::NetError));

    server.PutUpgrade(newer, config);
    for (const char* build : { "first", "second" }) {
        content.Add(std::string("ui/") + build, build, {}).WriteTo(folder / "content");
        newer.Add(std::string("ui/") + build, build, {});
        server.PutUpgrade(newer, config);
        for (int launch = 0; launch < 2; ++launch) {
            Launch();
            EXPECT_EQ(Read("ui/hud"), "old");
            Upgrade();
        }
        EXPECT_TRUE(BundleStructure::Instance().Find("ui/event")) << build;
        EXPECT_EQ(Read("ui/event"), "event") << build;
    }
}

TEST_F(UpgradesTest, NewerContentWithWhichTheGameDoesNotStartIsGivenUp)
{
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    server.PutUpgrade(ContentSet({ { "ui/hud", "bad" } }), UpgradeOf({ "ui/hud" }));
    std::vector<std::string> seen;
    for (int launch = 0; launch < 7; ++launch) {
        Launch();
        Manager::BeginTrial();
        seen.push_back(Read("ui/hud"));
        Upgrade(); // it comes while the old one is in use
        if (seen.back() != "bad") {
            Manager::BeginTrial();
            Manager::PassTrial();
        }
    }
    EXPECT_THAT(seen, ElementsAre("old", "bad", "old", "bad", "old", "old", "old"));

    BundleUpgradeConfig config = UpgradeOf({ "ui/hud" });
    config.upgradeVersion = 2;
    server.PutUpgrade(ContentSet({ { "ui/hud", "good" } }), config);
    Launch();
    Upgrade();
    Launch();
    Manager::BeginTrial(); // the player ends this start
    Launch();
    Upgrade();
    Launch();
    EXPECT_EQ(Read("ui/hud"), "good");
}

TEST_F(UpgradesTest, ABundleThatIsOfNoUseIsFetchedOnce)
{
    std::string words;
    for (int i = 0; i < 1000; ++i)
        words += std::to_string(i * i);
    ContentSet({ { "ui/hud", words } }).WriteTo(folder / "content");
    const ContentSet withoutContent({ { "ui/hud", "none" } });
    ContentSet ofAnotherFormat = withoutContent;
    std::string& bytes = ofAnotherFormat.files.at("ui/hud");
    bytes.front() ^= 1;
    ofAnotherFormat.manifest.bundles[0].hash = BundleManifest::HashOf(bytes);

    int fetched = 0;
    for (const ContentSet& useless : { withoutContent, ofAnotherFormat })
        for (BundleUpgradeConfig config : { UpgradeOf({ "ui/hud" }), UpgradeOf({}, { "ui/hud" }) }) {
            config.upgradeVersion = ++fetched;
            server.PutUpgrade(useless, config);
            for (int launch = 0; launch < 4; ++launch) {
                Launch();
                Manager::StartForceUpgrade(nullptr, nullptr);
                Settle();
                EXPECT_EQ(Read("ui/hud"), words);
                Upgrade();
            }
            EXPECT_EQ(server.CountOf("/upgrade/android/ui/hud"), fetched);
        }
}

TEST_F(UpgradesTest, NobodyWaitsLongForAForcedUpgrade)
{
    Clock::UseVirtualTime(0);
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    const ContentSet newer({ { "ui/hud", "new" } });
    server.PutUpgrade(newer, UpgradeOf({}, { "ui/hud" }));
    Launch();
    Upgrade();
    std::atomic<bool> isSlow = true;
    server.BeforeAnswer([&] {
        while (isSlow)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    });
    Launch();
    int ends = 0;
    Manager::StartForceUpgrade([&] { ++ends; }, [&](const auto&) { ++ends; });
    for (int second = 0; second < 19; ++second) {
        Clock::BeginFrame(1);
        Manager::Update();
    }
    EXPECT_EQ(ends, 0);
    Clock::BeginFrame(3);
    Manager::Update();
    EXPECT_EQ(ends, 1);

    // It comes while the player is at play.
    isSlow = false;
    Settle();
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Read("ui/hud"), "new");
}

TEST_F(UpgradesTest, ReplacedDownloadsLeaveTheDisk)
{
    ContentSet({ { "ui/hud", "0" } }).WriteTo(folder / "content");
    for (int version = 1; version <= 3; ++version) {
        BundleUpgradeConfig config = UpgradeOf({ "ui/hud" });
        config.upgradeVersion = version;
        server.PutUpgrade(ContentSet({ { "ui/hud", std::to_string(version) } }), config);
        Launch();
        Upgrade();
    }
    Launch();
    EXPECT_EQ(Read("ui/hud"), "3");
    EXPECT_EQ(Files::List(folder / "data/bundles/ui+hud").size(), 1);
    ContentSet({ { "ui/hud", "4" } }).WriteTo(folder / "content");
    Launch();
    EXPECT_THAT(Files::List(folder / "data/bundles"), ElementsAre());
}
}
