#include "cloud/CloudStore.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/CloudRecords.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "framework/app/TestApp.h"
#include "framework/tools/ZipHelper.h"
#include "support/CloudTest.h"

using enum RewardState;
using testing::ElementsAre;

namespace {
constexpr int Build = 200;

struct CloudStoreTest : CloudTest {
    CloudLoginManager login;
    CloudStore store;

    CloudStoreTest()
    {
        Node* node = Node::Create("Loader");
        node->SetActive(false);
        node->Add<TestLoader>()->buildVersionNum = Build;
        node->SetActive(true);
    }
    ~CloudStoreTest() override { Scene::Clear(); }

    void Provide(const std::vector<Json>& versions, const std::vector<Json>& codes)
    {
        const Json information { { "NewGameVersion", versions }, { "body", { { "RewardCodes", codes } } } };
        Files::Write(folder / "makers", Json { { "GameInfoBucket", { { "game", information } } } }.dump());
        cloud.Provide(folder / "makers");
    }
    void Enter(const std::string& name)
    {
        login.LogOut();
        const auto user = LogIn(name);
        login.CurrentUser().Set("_id", user->UserId());
        login.CurrentUser().Set("numid", user->NumberId());
        login.CurrentUser().UseCodes.clear();
        login.currLoginState = CloudLoginState::LoginSuccess;
        store.GetGameInformation();
        store.RefreshPublicData(
            std::static_pointer_cast<CloudGameUser>(login.CurrentUser().shared_from_this()), {}, {});
        Wait();
    }
    std::vector<RewardState> Open(std::initializer_list<std::string> codes)
    {
        std::vector<RewardState> answers;
        for (const std::string& code : codes)
            store.OpenRewardCode(code, [&](RewardState state, const CloudReward* reward) {
                answers.push_back(state);
                EXPECT_EQ(reward != nullptr, state != CodeNotExist && state != UnLogin) << code;
            });
        Wait();
        return answers;
    }
};

Json Code(const std::string& code, int build = Build, const Json& players = Json::array())
{
    return { { "RewardCode", code }, { "UseVersion", build }, { "UserIds", players } };
}
}

TEST_F(CloudStoreTest, TheFirstVersionForThisBuildIsKept)
{
    const auto version = [](int low, int latest, const char* channel, const char* url) {
        return Json { { "LowVersion", low }, { "LatestVersion", latest }, { "VersionChannel", channel },
            { "DownLoadUrl", url }, { "UpdateContent", "A cat" }, { "ForceUpdate", 1 } };
    };
    Provide({ version(1, 199, "", ""), version(1, 300, "elsewhere", ""), version(200, 200, "", "https://a"),
                version(1, 400, "", "") },
        {});
    Enter("anna");
    EXPECT_EQ(DB::GetString("NewVersion"), "200");
    EXPECT_EQ(DB::GetString("NewVersionUrl"), "https://a");
    EXPECT_EQ(ZipHelper::GZipDecompressString(DB::GetString("NewVersionContents")), "A cat");
    Provide({ version(1, 300, "", "ftp://a") }, {});
    Enter("anna");
    EXPECT_EQ(DB::GetString("NewVersion"), "300");
    EXPECT_FALSE(DB::HasKey("NewVersionUrl"));
    Provide({ version(300, 400, "", "") }, {});
    Enter("anna");
    EXPECT_FALSE(DB::HasKey("NewVersion"));
    EXPECT_EQ(DB::GetInt("ForceUpdate"), 1);
}

TEST_F(CloudStoreTest, ACodePaysOnce)
{
    Provide({}, { Code("CATNAP26") });
    Enter("anna");
    EXPECT_THAT(Open({ "CATNAP26", "CATNAP26" }), ElementsAre(GetRewardSuccess, CodeHasBeenUsed));
    EXPECT_THAT(Open({ "CATNAP2600" }), ElementsAre(CodeHasBeenUsed));
    Enter("bea");
    EXPECT_THAT(Open({ "CATNAP26" }), ElementsAre(CodeHasBeenUsed)) << "the same save with another account";
    DB::Save();
    DB::Open(folder / "bea's save");
    EXPECT_THAT(Open({ "CATNAP2600" }), ElementsAre(GetRewardSuccess));
    DB::Open(folder / "save");
    Enter("anna");
    EXPECT_THAT(Open({ "CATNAP26" }), ElementsAre(CodeHasBeenUsed)) << "after another start";

    // Her other device has used it since this one logged in.
    Provide({}, { Code("SECOND26") });
    CloudObject mark { CloudBucket("GameUserShareData") };
    mark.Set("Value1", "SECOND26");
    mark.Set("Device", "another device");
    Save(mark);
    Clock::BeginFrame(1);
    EXPECT_THAT(Open({ "SECOND26" }), ElementsAre(CodeHasBeenUsed));
}

// The server has the mark, but the game was ended, or heard nothing of it, before it gave the present.
TEST_F(CloudStoreTest, APresentThatWasNotGivenIsStillToBeHad)
{
    Provide({}, { Code("CATNAP26") });
    Enter("anna");
    const auto lose = [this](const std::string& end) {
        server.set_post_routing_handler([end](const auto& request, httplib::Response& response) {
            if (request.path.ends_with(end))
                response.status = 500;
        });
    };
    for (const char* lost : { "GameUserShareData/objects", "GameUserShareData/query" }) {
        lose(lost);
        EXPECT_THAT(Open({ "CATNAP26" }), ElementsAre(SeverError)) << lost;
    }
    lose("nothing");
    Enter("anna");
    EXPECT_THAT(Open({ "CATNAP26", "CATNAP26" }), ElementsAre(GetRewardSuccess, CodeHasBeenUsed));
}

TEST_F(CloudStoreTest, ACodeIsForSomeBuildsAndPlayers)
{
    EXPECT_THAT(Open({ "CATNAP26" }), ElementsAre(UnLogin));
    Enter("anna");
    const std::string anna = std::to_string(login.CurrentUser().NumberId());
    Provide({},
        { Code("FOR_ANNA", Build, { "1", anna }), Code("FOR_ELSE", Build, { "1" }),
            Code("TOO_LATE", Build - 1), Code("TOO_SOON", Build + 1) });
    Enter("anna");
    EXPECT_THAT(Open({ "FOR_ANNA", "FOR_ELSE", "TOO_LATE", "TOO_SOON", "for_anna", "" }),
        testing::UnorderedElementsAre(
            GetRewardSuccess, CodeNotExist, VersionError, VersionError, CodeNotExist, CodeNotExist));
    Provide({}, { Code("FOR_ANNA", Build - 1) });
    EXPECT_THAT(Open({ "FOR_ANNA" }), ElementsAre(CodeHasBeenUsed)) << "rather than VersionError";
}

TEST_F(CloudStoreTest, OthersSeeWhoAPlayerIsAndNoMore)
{
    const auto anna = LogIn("anna");
    anna->SetDisplayName("Anna");
    anna->Set("secret", "x");
    anna->Update({});
    Wait();
    Enter("bea");
    std::vector<std::string> names;
    int failures = 0;
    const auto look = [&](std::int64_t number) {
        store.GetOtherUserInfo(
            static_cast<int>(number),
            [&](const CloudGameUser& user) {
                names.push_back(user.DisplayName());
                EXPECT_FALSE(user.Has("secret"));
                EXPECT_EQ(user.Account(), "");
            },
            [&] { ++failures; });
        Wait();
    };
    look(anna->NumberId());
    look(7);
    CloudInitializing::SetUrl("http://127.0.0.1:1");
    look(anna->NumberId()); // known by now
    EXPECT_THAT(names, ElementsAre("Anna", "Anna"));
    EXPECT_EQ(failures, 1);
}

TEST_F(CloudStoreTest, AFriendshipEndsOnOneSideOnly)
{
    const auto befriend = [&](const char* who) {
        CloudFriends record { CloudBucket("GameUserShareData") };
        record.SetUserId(who);
        Save(record);
    };
    const auto friends = [&] { return Find(CloudBucket("GameUserShareData")).size(); };
    Enter("anna");
    befriend("carl");
    Enter("bea");
    befriend("carl");
    befriend("dora");
    bool isDeleted = false;
    store.DeleteFriend("carl", [&] { isDeleted = true; });
    Wait();
    EXPECT_TRUE(isDeleted);
    EXPECT_EQ(friends(), 1u);
    Enter("anna");
    EXPECT_EQ(friends(), 1u);
}
