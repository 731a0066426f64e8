#include "cloud/LoginTest.h"

namespace {
using enum CloudLoginState;
using States = std::vector<CloudLoginState>;

class CloudLoginManagerTest : public LoginTest { };
}

TEST_F(CloudLoginManagerTest, ADeviceGetsAnAccountAndFindsItAgain)
{
    AutoLogin();
    EXPECT_EQ(states, (States { Logining, LoginSuccess }));
    const std::string player = login->CurrentUser().UserId();
    EXPECT_FALSE(player.empty());
    EXPECT_FALSE(login->Account().empty());

    Restart();
    AutoLogin();
    EXPECT_EQ(states, (States { Logining, LoginSuccess }));
    EXPECT_EQ(login->CurrentUser().UserId(), player) << "with its token";

    login->LogOut();
    AutoLogin();
    EXPECT_EQ(login->CurrentUser().UserId(), player) << "with its secret";
}

TEST_F(CloudLoginManagerTest, ADeviceThatHasLostItsSecretGetsAnotherAccount)
{
    AutoLogin();
    const std::string player = login->CurrentUser().UserId();
    login->LogOut();
    SecureStore::Open(folder / "empty.json");
    AutoLogin();
    EXPECT_EQ(login->currLoginState, LoginSuccess);
    const std::string another = login->CurrentUser().UserId();
    EXPECT_NE(another, player);

    login->LogOut();
    AutoLogin();
    EXPECT_EQ(login->CurrentUser().UserId(), another);
}

TEST_F(CloudLoginManagerTest, AStartWithoutTheServerForgetsNothing)
{
    AutoLogin();
    const std::string player = login->CurrentUser().UserId();
    Restart();
    LoseServer();
    AutoLogin();
    EXPECT_EQ(states, (States { Logining, LoginFailed }));
    EXPECT_EQ(login->Account(), "");

    Restart();
    FindServer();
    AutoLogin();
    EXPECT_EQ(login->CurrentUser().UserId(), player);
}

TEST_F(CloudLoginManagerTest, ATokenThatTheServerRefusesIsForgotten)
{
    CloudInitializing::SetToken("false");
    AutoLogin();
    EXPECT_EQ(states, (States { Logining, LoginFailed, UnLogin }));
    AutoLogin();
    EXPECT_EQ(login->currLoginState, LoginSuccess);
}

TEST_F(CloudLoginManagerTest, TheAnswerToALoginThatHasEndedChangesNothing)
{
    login->AutoLogin();
    login->LogOut();
    Wait();
    EXPECT_EQ(states, (States { Logining, UnLogin }));
    EXPECT_EQ(CloudInitializing::Current().token, "");
}

TEST_F(CloudLoginManagerTest, ADeletedAccountIsGone)
{
    AutoLogin();
    int cleared = 0, failed = 0;
    const Action onCleared = [&] { ++cleared; }, onFailed = [&] { ++failed; };
    login->CurrentUser().SetVersion("1.2");
    login->CurrentUser().Clear1("somebody else", onCleared, onFailed);
    Wait();
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(login->currLoginState, LoginSuccess);
    EXPECT_EQ(login->CurrentUser().Version(), "");

    for (const bool isByName : { false, true }) {
        CloudGameUser& user = login->CurrentUser();
        const std::string player = user.UserId();
        isByName ? user.Clear1(login->Account(), onCleared, onFailed) : user.Clear(onCleared, onFailed);
        Wait();
        EXPECT_EQ(login->currLoginState, UnLogin);
        AutoLogin();
        EXPECT_NE(login->CurrentUser().UserId(), player);
    }
    EXPECT_EQ(cleared, 2);
}

TEST_F(CloudLoginManagerTest, EverybodySeesThePictureThatAPlayerSends)
{
    AutoLogin();
    int ends = 0;
    login->UploadHeadImage("a face", [&] { ++ends; });
    Wait();
    const std::string url = login->CurrentUser().HeadUrl();
    EXPECT_EQ(Preferences::GetString("HeadUrl"), url);
    const std::int64_t number = login->CurrentUser().NumberId();
    LogIn("bea");
    std::string seen;
    store.GetOtherUserInfo(
        static_cast<int>(number), [&](const CloudGameUser& user) { seen = user.HeadUrl(); }, {});
    Wait();
    EXPECT_EQ(seen, url);

    std::vector<std::string> pictures;
    for (int i = 0; i < 2; ++i)
        login->DownLoadHead(url, [&](const std::string& file) { pictures.push_back(file); });
    Wait();
    EXPECT_EQ(pictures, (std::vector<std::string> { "a face", "a face" }));

    login->LogOut();
    EXPECT_FALSE(Preferences::Has("HeadUrl"));
    LoseServer();
    login->UploadHeadImage("a face", [&] { ++ends; });
    login->DownLoadHead("http://127.0.0.1:1/x", [&](const std::string& file) { pictures.push_back(file); });
    Wait();
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(pictures.back(), "");
}
