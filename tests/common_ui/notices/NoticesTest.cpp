/*
 * Feeds notices and version numbers through replaced remote flags and checks which windows they
 * bring up. Setup lets the home settle and clears the waiting offers, so that a window seen later
 * comes from the notice under test. Some notices leave a mark that they were shown or paid out,
 * which is why the order of cases and repeated calls matters. The last test uses the separate
 * pre-game message box.
 */
#include "common_ui/MapPopManager.h"
#include "common_ui/notices/UINotice.h"
#include "common_ui/notices/UIPreGameTips.h"
#include "common_ui/notices/UIUpgradeNotice.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "framework/App.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "support/RemoteFlags.h"

namespace {
constexpr const char* NoticeFlag = "CloudNotice_English";

class NoticesTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
        Play(2);
        MapPopManager::Clear(); // without the day's offers
        CloudFlag::Load<RemoteFlags>();
    }
    // The texts are static and would otherwise reach the next test.
    void TearDown() override { RemoteFlags::texts.clear(); }

    // Closes the window again after looking, so that cases can follow each other. What the game
    // remembers about a notice stays, and the popOnce cases rely on that.
    bool Shows(const std::string& notice)
    {
        RemoteFlags::texts[NoticeFlag] = notice;
        UINotice::ShowNotice();
        Play(1.2);
        const bool isShown = UIWindowManager::Instance()->IsActive<UINotice>();
        UIWindowManager::Instance()->ClosePop();
        Play(1);
        return isShown;
    }
    static void Press() { Click("ImageBG"); }
};

TEST_F(NoticesTest, ANoticeIsOnlyForThoseWhomItMeans)
{
    const std::string build = std::to_string(App::Instance()->BuildVersionNum());
    // A notice needs an id and content that is more than blanks. The version limits are inclusive,
    // as a notice with both set to the current build is shown. A date that cannot be read hides
    // the notice instead of being ignored. The id "a" may appear again and again, while the last
    // two cases are the same popOnce notice, shown the first time only.
    const std::pair<std::string, bool> cases[] {
        { "", false },
        { "not json", false },
        { R"({ "id": "a", "content": "Hello" })", true },
        { R"({ "content": "Hello" })", false },
        { R"({ "id": "a", "content": " " })", false },
        { R"({ "id": "a", "content": "Hello", "maxVersion": 1 })", false },
        { R"({ "id": "a", "content": "Hello", "minVersion": )" + build + ", \"maxVersion\": " + build + "}",
            true },
        { R"({ "id": "a", "content": "Hello", "userType": 1 })", true },
        { R"({ "id": "a", "content": "Hello", "userType": 2 })", false },
        { R"({ "id": "a", "content": "Hello", "startTime": "2026-02-01", "endTime": "2026-04-01" })", true },
        { R"({ "id": "a", "content": "Hello", "startTime": "2026-04-01" })", false },
        { R"({ "id": "a", "content": "Hello", "endTime": "2026-02-01" })", false },
        { R"({ "id": "a", "content": "Hello", "startTime": "abc" })", false },
        { R"({ "id": "a", "content": "Hello", "endTime": "abc" })", false },
        { R"({ "id": "b", "content": "Hello", "popOnce": true })", true },
        { R"({ "id": "b", "content": "Hello", "popOnce": true })", false },
    };
    for (const auto& [notice, isShown] : cases)
        EXPECT_EQ(Shows(notice), isShown) << notice;
}

TEST_F(NoticesTest, PresentsInANoticeAreGivenOnce)
{
    RemoteFlags::texts[NoticeFlag]
        = R"({ "id": "a", "title": "Hello!", "content": "For you", "rewards": { "mergeRewards": [{ "type": 5, "count": 70 }] } })";
    const int coins = LocalUser::Current().coins;
    // The first round brings a mail, which the Back key closes, and 70 coins. The second shows no
    // mail, and the total must still be only 70 above the start.
    for (const bool isFirst : { true, false }) {
        UINotice::ShowNotice();
        Play(2);
        EXPECT_EQ(IsShown("UIMail"), isFirst);
        if (isFirst)
            UIWindowManager::Instance()->CurrentPop()->TriggerBackKey();
        Play(6);
        EXPECT_EQ(LocalUser::Current().coins, coins + 70);
    }
}

TEST_F(NoticesTest, IsReadBeforeItsButtonWorks)
{
    RemoteFlags::texts[NoticeFlag] = R"({ "id": "a", "content": "Hello", "url": "https://news.example" })";
    UINotice::ShowNotice();
    Play(2);
    // Two seconds after opening, neither the button nor the Back key may close the notice. Three
    // seconds later the same press works.
    Press();
    UIWindowManager::Instance()->CurrentPop()->TriggerBackKey();
    Play(1);
    EXPECT_TRUE(UIWindowManager::Instance()->IsActive<UINotice>());
    Play(2);
    Press();
    // The address is opened by the press itself, while the window takes a moment longer to go.
    EXPECT_EQ(Device::LastUrl(), "https://news.example");
    Play(1);
    EXPECT_FALSE(UIWindowManager::Instance()->CurrentPop());
}

TEST_F(NoticesTest, ANewerVersionIsToldOfOnceADay)
{
    const int build = App::Instance()->BuildVersionNum();
    // The same build number is not newer; only one above it brings the notice.
    RemoteFlags::texts["NewestVersion"] = std::to_string(build);
    EXPECT_FALSE(UIUpgradeNotice::ShowNotice());
    RemoteFlags::texts["NewestVersion"] = std::to_string(build + 1);
    EXPECT_TRUE(UIUpgradeNotice::ShowNotice());
    EXPECT_TRUE(UIUpgradeNotice::ShowNotice()) << "nobody has seen it yet";
    Play(2);
    EXPECT_TRUE(IsShown("UIUpgradeNotice"));
    // The call alone does not use up the day's notice, as the repeated call above still succeeds.
    // Once the window has been on screen, the next call is refused.
    EXPECT_FALSE(UIUpgradeNotice::ShowNotice());
}

TEST_F(NoticesTest, TheFirstMessageBoxMayAskAgainOrGo)
{
    const auto press = [](const char* button) {
        Scene::Find("UIPreGameTips(Clone)")->FindDeep(button)->Get<Button>()->Click();
    };
    int tries = 0;
    UIPreGameTips& box = UIPreGameTips::Instance();
    box.SetLeftButton(
           [&] {
               // The action changes and shows the very box that is running it. The box must stay
               // open with its new button and not be closed by the press that is just ending.
               ++tries;
               box.SetCenterButton(UIPreGameTips::Unload).Show();
           },
           "   ")
        .Show();
    // The label given above is only blanks, so the default word is used.
    EXPECT_EQ(
        Scene::Find("UIPreGameTips(Clone)")->FindDeep("ButtonLeft")->FindDeep("Text")->Get<Text>()->Value(),
        "Cancel");
    press("ButtonLeft");
    EXPECT_EQ(tries, 1);
    EXPECT_TRUE(box.IsShowing());
    // Unload removes the box from the scene altogether, so the node can no longer be found.
    press("ButtonCenter");
    Play(0.1);
    EXPECT_FALSE(Scene::Find("UIPreGameTips(Clone)"));
}
}
