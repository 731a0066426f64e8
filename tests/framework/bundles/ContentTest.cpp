#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleCache.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>
#include <mutex>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

using Manager = GameBundleManager;
using State = BundleRequest::State;
using Result = GameBundleManager::UpgradeResult;

// A content server whose files a test puts in place.
class ContentServer : public TestServer {
public:
    ContentServer()
    {
        Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            beforeAnswer();
            const std::lock_guard lock(mutex);
            requests.push_back(request.path);
            const auto found = files.find(request.path);
            if (found == files.end())
                response.status = 404;
            else
                response.set_content(found->second, "application/octet-stream");
        });
    }
    void Put(const std::string& path, const std::string& bytes)
    {
        const std::lock_guard lock(mutex);
        files[path] = bytes;
    }
    void PutUpgrade(const ContentSet& content, const BundleUpgradeConfig& config)
    {
        Put("/upgrade/android/upgrade_config.json", RecordText(config));
        Put("/upgrade/android/Android", RecordText(content.manifest));
        Put("/upgrade/android/BundleStructure.json", RecordText(content.structure));
        for (const auto& [bundle, bytes] : content.files)
            Put("/upgrade/android/" + bundle, bytes);
    }
    void BeforeAnswer(std::function<void()> action) { beforeAnswer = std::move(action); }
    int CountOf(const std::string& path)
    {
        const std::lock_guard lock(mutex);
        return static_cast<int>(std::count(requests.begin(), requests.end(), path));
    }

private:
    std::function<void()> beforeAnswer = [] {};
    std::mutex mutex;
    std::map<std::string, std::string> files;
    std::vector<std::string> requests;
};

class ContentTest : public testing::Test {
protected:
    ContentTest()
    {
        GameDebug::CloseLog(true);
        Device::PretendNetwork(Reachability::LocalNetwork);
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError)
                errors += std::string(line) + "\n";
        });
    }
    ~ContentTest() override
    {
        Stop();
        Log::SetSink(nullptr);
        GameDebug::CloseLog(false);
    }

    void Stop()
    {
        Http::Stop();
        Manager::Shutdown();
        Routine::StopAll();
        Resources::Clear();
        Preferences::Save();
    }
    // As at the program's start.
    void Launch(std::vector<std::string> backups = {})
    {
        Stop();
        Application::SetFolders(folder / "data", folder / "content");
        Preferences::Open(folder / "data/preferences");
        Manager::Init(Manager::RemoteServerType::Release, server.Url(), std::move(backups));
        Manager::OnGetUpgradeResult.Add([this](Result result) { upgrades.push_back(result); });
        Manager::OnErrorHappen.Add([this](const Manager::FailedRequests& failed) {
            for (const auto& request : failed)
                failures.push_back(request->GetBundleName());
        });
    }
    static bool IsBusy() { return Http::RunningCount() > 0 || BackgroundWork::RunningCount() > 0; }
    // Frames until nothing is under way any more.
    static void Settle()
    {
        for (int idleFrames = 0; idleFrames < 12; idleFrames = IsBusy() ? 0 : idleFrames + 1) {
            Clock::BeginFrame(IsBusy() ? 0.001 : 0.01); // no faster than a server can answer
            Http::RunFrame();
            Manager::Update();
            if (IsBusy())
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    // What the server has to offer comes while the game runs.
    static void Upgrade()
    {
        Manager::DetectVersion();
        Settle();
    }
    // The text of a bundle, which is loaded for it; "" when that failed.
    static std::string Read(const std::string& bundle)
    {
        Manager::UnLoad(bundle);
        Manager::LoadBundle(bundle, true).Start();
        Settle();
        const TextAsset* text = Manager::GetTextAsset(bundle.substr(bundle.rfind('/') + 1));
        return text ? text->Text() : "";
    }

    TestFolder folder;
    ContentServer server;
    std::vector<Result> upgrades;
    std::vector<std::string> failures;
    std::string errors;
};

BundleUpgradeConfig UpgradeOf(std::vector<std::string> hot, std::vector<std::string> forced = {})
{
    return { 1, 1, 9, std::move(hot), std::move(forced), 0 };
}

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

TEST_F(ContentTest, ANewerBundleIsUsedAtItsNextLoadAndAfterwardsWithoutTheServer)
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

TEST_F(ContentTest, WhateverAServerSendsTheOldContentStaysPlayable)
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

TEST_F(ContentTest, ANewCatalogueTakesEffectAtTheNextLaunch)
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

TEST_F(ContentTest, AForcedUpgradeEndsExactlyOnce)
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

TEST_F(ContentTest, AnUpgradedBundleThatIsNotPackedKeepsItsAddress)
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

TEST_F(ContentTest, AnUpgradeThatWasCutShortGoesOnAtTheNextStart)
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

TEST_F(ContentTest, ACatalogueGoesWithItsNumber)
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

TEST_F(ContentTest, NewerContentWithWhichTheGameDoesNotStartIsGivenUp)
{
    ContentSet({ { "ui/hud", "old" } }).WriteTo(folder / "content");
    server.PutUpgrade(ContentSet({ { "ui/hud", "bad" } }), UpgradeOf({ "ui/hud" }));
    std::vector<std::string> seen;
    for (int launch = 0; launch < 7; ++launch) {
        Launch();
        Manager::BeginTrial();
        seen.push_back(Read("ui/hud"));
        if (seen.back() != "bad")
            Manager::PassTrial();
        Upgrade();
    }
    EXPECT_THAT(seen, ElementsAre("old", "bad", "old", "bad", "old", "old", "old"));

    BundleUpgradeConfig config = UpgradeOf({ "ui/hud" });
    config.upgradeVersion = 2;
    server.PutUpgrade(ContentSet({ { "ui/hud", "good" } }), config);
    Launch();
    Upgrade();
    Launch();
    EXPECT_EQ(Read("ui/hud"), "good");
}

TEST_F(ContentTest, ABundleThatWasPublishedWithoutItsContentIsNotUsed)
{
    std::string words;
    for (int i = 0; i < 1000; ++i)
        words += std::to_string(i * i);
    ContentSet({ { "ui/hud", words } }).WriteTo(folder / "content");
    server.PutUpgrade(ContentSet({ { "ui/hud", "none" } }), UpgradeOf({ "ui/hud" }));
    Launch();
    Upgrade();
    for (int launch = 0; launch < 3; ++launch) {
        EXPECT_EQ(Read("ui/hud"), words);
        Launch();
        Upgrade();
    }
    EXPECT_EQ(server.CountOf("/upgrade/android/ui/hud"), 1);
    EXPECT_THAT(errors, HasSubstr("lacks most"));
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

TEST_F(ContentTest, NobodyWaitsLongForAForcedUpgrade)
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

TEST_F(ContentTest, ReplacedDownloadsLeaveTheDisk)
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
