#include "cloud/LoginTest.h"
#include "cloud/social/FBLoginAdapter.h"
#include "sdk/outside/local/LocalPlatformAccount.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"

namespace {
using enum PlatformAccount::Outcome;

class SocialLoginManagerTest : public LoginTest {
protected:
    void Ask(SocialPlatform platform = SocialPlatform::Google)
    {
        social->Login([this] { ++successes; }, [this] { ++failures; }, platform);
    }
    void SignIn(const PlatformAccount::Player& player)
    {
        TestPlatform::answer(Success, player);
        Wait();
    }

    int successes = 0, failures = 0;
};
}

TEST_F(SocialLoginManagerTest, APlayerOfAPlatformHasTheSameAccountEverywhere)
{
    AutoLogin();
    const std::string device = login->CurrentUser().UserId();
    Ask();
    const PlatformAccount::Player anna = SignedIn("Anna");
    SignIn(anna);
    EXPECT_EQ(successes, 1);
    EXPECT_TRUE(social->HasLogined());
    const std::string player = login->CurrentUser().UserId();
    EXPECT_NE(player, device);
    EXPECT_EQ(login->CurrentUser().DisplayName(), "Anna");

    Preferences::Save();
    for (const char* file : { "preferences.json", "secrets.json" })
        EXPECT_EQ(Files::Read(folder / file).value_or("").find(anna.proof), std::string::npos) << file;

    Restart();
    EXPECT_TRUE(social->HasLogined());
    AutoLogin();
    EXPECT_EQ(login->CurrentUser().UserId(), player) << "with a token";

    Preferences::Open(folder / "another device.json");
    SecureStore::Open(folder / "its secrets.json");
    CloudInitializing::SetToken("");
    Restart();
    EXPECT_FALSE(social->HasLogined());
    AutoLogin();
    Ask();
    SignIn(SignedIn("Anna"));
    EXPECT_EQ(login->CurrentUser().UserId(), player);
}

// An address at a platform can hold a token of his.
TEST_F(SocialLoginManagerTest, HisPictureComesWithHimAndGoes)
{
    Ask();
    PlatformAccount::Player anna = SignedIn("Anna");
    anna.headUrl += "?access_token=secret";
    SignIn(anna);
    EXPECT_TRUE(login->MyHeadImg().starts_with("\x89PNG"));
    EXPECT_EQ(Preferences::GetString("SocialHeadUrl") + "?access_token=secret", anna.headUrl);
    Ask(SocialPlatform::Facebook);
    SignIn({ "facebook", "ben", "Ben", "a false proof", server.Url() + "/published/nothing" });
    EXPECT_EQ(login->MyHeadImg(), "");
    EXPECT_FALSE(Preferences::Has("SocialHeadUrl"));
}

TEST_F(SocialLoginManagerTest, WhoShowsNoNameAtFacebookHasOneHere)
{
    PlatformAccount::Player anna = SignedIn("Anna", "facebook");
    anna.name = "";
    Ask(SocialPlatform::Facebook);
    SignIn(anna);
    EXPECT_EQ(LocalUser::Current().nickName, "Anon FB Player");
}

TEST_F(SocialLoginManagerTest, APlayerHasHisFriendsOfThePlatform)
{
    SignedIn("Anna", "facebook");
    SignedIn("Ben", "google");
    OutsideServices::Current().facebook = std::make_unique<LocalPlatformAccount>("facebook");
    std::vector<std::string> names;
    const auto ask = [&] {
        names.clear();
        FBLoginAdapter::RequestFriendsInsideGame([&](const auto& friends) {
            for (const auto& each : friends)
                names.push_back(each.name);
        });
        Wait();
    };
    ask();
    EXPECT_EQ(names, std::vector<std::string>()) << "he has not signed in";
    Preferences::SetString("LocalPlayer_facebook", "Mika");
    OutsideServices::Current().facebook->SignIn({});
    Wait();
    ask();
    EXPECT_EQ(names, std::vector<std::string> { "Anna" });
    std::string picture;
    login->DownLoadHead(
        SocialDatas::FriendsInsideGameList.at(0).imgUrl, [&](const std::string& file) { picture = file; });
    EXPECT_NE(picture, "") << "it has been loaded already";
}

TEST_F(SocialLoginManagerTest, WhenThePlatformFailsTheDeviceLogsInAgain)
{
    AutoLogin();
    const std::string device = login->CurrentUser().UserId();
    const std::pair<const char*, std::function<void()>> ways[] {
        { "cancelled", [] { TestPlatform::answer(Cancelled, {}); } },
        { "failed", [] { TestPlatform::answer(Failed, {}); } },
        { "nobody", [] { TestPlatform::answer(Success, {}); } },
        { "never", [] { Timer::Update(61); } },
        { "false proof",
            [] {
                TestPlatform::answer(Success, { "google", "anna", "Anna", "false proof" });
            } },
    };
    for (const SocialPlatform platform : { SocialPlatform::Google, SocialPlatform::Facebook })
        for (const auto& [way, fail] : ways) {
            successes = failures = 0;
            Ask(platform);
            fail();
            Wait();
            TestPlatform::answer(Success, SignedIn("Anna")); // too late
            Wait();
            EXPECT_EQ(failures, 1) << way;
            EXPECT_EQ(successes, 0) << way;
            EXPECT_FALSE(social->HasLogined()) << way;
            EXPECT_EQ(login->CurrentUser().UserId(), device) << way;
            EXPECT_EQ(login->currLoginState, CloudLoginState::LoginSuccess) << way;
        }
}

// The server has let him in, and then the network is gone.
TEST_F(SocialLoginManagerTest, ASignInThatFailsHalfWayLeavesNobodyBehind)
{
    AutoLogin();
    const std::string device = login->CurrentUser().UserId();
    const PlatformAccount::Player anna = SignedIn("Anna");
    std::atomic<bool> isGone = false, isBack = false;
    server.set_post_routing_handler([&](const httplib::Request& request, httplib::Response& response) {
        isGone = isGone || request.path.ends_with("GameUserShareData/query");
        if (isGone && !isBack)
            response.status = 500;
    });
    Ask();
    SignIn(anna);
    EXPECT_TRUE(isGone);
    EXPECT_EQ(failures, 1);

    isBack = true;
    Restart();
    AutoLogin();
    EXPECT_EQ(login->CurrentUser().UserId(), device);
}

// His token may be gone: the platform is asked again, but no longer than it takes.
TEST_F(SocialLoginManagerTest, APlayerWithoutATokenSignsInAgain)
{
    Ask();
    SignIn(SignedIn("Anna"));
    const std::string player = login->CurrentUser().UserId();

    CloudInitializing::SetToken("");
    Restart();
    LoseServer();
    const PlatformAccount::Player anna = SignedIn("Anna");
    AutoLogin();
    SignIn(anna);
    EXPECT_EQ(login->currLoginState, CloudLoginState::LoginFailed);
    EXPECT_TRUE(social->HasLogined()) << "He could only not be reached";

    Restart();
    FindServer();
    AutoLogin();
    SignIn(anna);
    EXPECT_EQ(login->CurrentUser().UserId(), player);

    CloudInitializing::SetToken("");
    Restart();
    AutoLogin();
    TestPlatform::answer(Failed, {});
    Wait();
    EXPECT_FALSE(social->HasLogined());
    EXPECT_EQ(login->currLoginState, CloudLoginState::LoginSuccess) << "With the device's account";
}

TEST_F(SocialLoginManagerTest, WhoLogsOutIsAGuestAgain)
{
    AutoLogin();
    const std::string device = login->CurrentUser().UserId();
    for (const bool isUnderWay : { false, true }) {
        Ask();
        if (!isUnderWay)
            SignIn(SignedIn("Anna"));
        social->LogOut();
        EXPECT_FALSE(social->HasLogined());
        EXPECT_EQ(login->currLoginState, CloudLoginState::UnLogin);
        SignIn(SignedIn("Anna")); // too late
        AutoLogin();
        EXPECT_EQ(login->CurrentUser().UserId(), device);
    }
    EXPECT_EQ(successes, 1);
}

TEST_F(SocialLoginManagerTest, NobodyHasAnUnknownPlatform)
{
    EXPECT_THROW(Ask(SocialPlatform::Last), std::logic_error);
    EXPECT_THROW(Ask(SocialPlatform::Apple), std::logic_error);
}
