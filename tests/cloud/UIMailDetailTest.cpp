#include "cloud/CloudLoginManager.h"
#include "cloud/MailManager.h"
#include "cloud/client/CloudInitializing.h"
#include "engine/files/Files.h"
#include "local_services/cloud/CloudServer.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "support/TestServer.h"

namespace {
// The game, with a letter that brings 70 coins.
class UIMailDetailTest : public GameTest {
protected:
    UIMailDetailTest()
    {
        Files::Write(folder / "makers.json", R"({
            "GameMailTable": { "a": { "Account": "0", "StartVersion": 0, "EndVersion": 0, "MailType": 1, "ExtraData":
                { "mailSetting": { "$type": "CloudMailSettingData_NormalReward, Any",
                    "rewards": { "mergeRewards": [{ "type": 5, "count": 70 }] } } } } },
            "LocalizationMailTable": { "a_en": { "MailID": "a", "Language": "English", "Title": "A", "Content": "B" } } })");
        cloud.Provide(folder / "makers.json");
        cloud.Serve(server);
    }

    // The player has just come far enough for mail.
    void OpenMailBox()
    {
        Start();
        CloudInitializing::SetUrl(server.Url());
        EnterHome();
        CloudLoginManager::Instance()->AutoLogin();
        ASSERT_TRUE(PlayUntil(LongEnough,
            [] { return CloudLoginManager::Instance()->currLoginState == CloudLoginState::LoginSuccess; }));
        LocalUser::Current().mergeLevel = MailManager::OpenLevel;
        GameBundleManager::OpenPackedBundles();
        HudManager::RefreshData();
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return MailManager::Instance()->IsLoadOK(); }));
        Press("MailBtn");
    }
    void Press(const char* button)
    {
        Click(button);
        Play(1);
    }
    static int Coins() { return LocalUser::Current().coins; }

    CloudServer cloud { ":memory:" };
    TestServer server;
};
}

TEST_F(UIMailDetailTest, PresentsAreSavedAsSoonAsTheyAreTaken)
{
    OpenMailBox();
    const int coins = Coins();
    Press("CellBg");
    Press("ClaimButton");
    ASSERT_TRUE(PlayUntil(LongEnough, [&] { return Coins() == coins + 70; }));
    Kill();

    OpenMailBox();
    EXPECT_EQ(Coins(), coins + 70);
    EXPECT_EQ(MailManager::Instance()->GetNoReadCount(), 0);
}

// The server is silent: the player goes on, and his present comes when it answers.
TEST_F(UIMailDetailTest, NobodyWaitsForTheServer)
{
    OpenMailBox();
    std::atomic<bool> isSilent = true;
    server.set_pre_routing_handler([&](const httplib::Request&, httplib::Response&) {
        while (isSilent)
            std::this_thread::yield();
        return httplib::Server::HandlerResponse::Unhandled;
    });
    const int coins = Coins();
    Press("CellBg");
    Press("ClaimButton");
    EXPECT_EQ(Coins(), coins);
    Click("UIMailDetail(Clone)/Safe/Panel/BtnClose");
    Play(1);
    EXPECT_FALSE(IsShown("UIMailDetail"));
    isSilent = false;
    EXPECT_TRUE(PlayUntil(LongEnough, [&] { return Coins() == coins + 70; }));
    EXPECT_TRUE(
        Scene::Find("UIMailList(Clone)")->FindDeep("Cell(Clone)")->FindDeep("IconMailOpen")->IsActive());
}
