#include "shell/GameTest.h"

#include "economy/DailyRewardManager.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "event_boards/TimeMergeSettingData.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "home/UserRoomManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"

namespace {

class HudManagerTest : public GameTest {
protected:
    static constexpr const char* Groups[] { "Left", "Right", "Mid", "BottomGroup" };

    static bool IsSeen(const char* name)
    {
        const Node* node = Scene::Find(name);
        return node && node->IsActiveInHierarchy() && node->LocalScale() == OneVec;
    }
    // How far the room's middle lies right of the screen's, in screens.
    static float RoomOnScreen()
    {
        const Vec3 room = Scene::Find("Room")->Position();
        return GlobalVars::cameraMap->WorldToViewport(room).x - 0.5f;
    }
};

TEST_F(HudManagerTest, ItMayTurnRoundWhileItComesOrGoes)
{
    Start();
    EnterHome();
    int shown = 0, hidden = 0;

    HudManager::Hide([&hidden] { ++hidden; });
    Play(0.1);
    HudManager::Show([&shown] { ++shown; });
    EXPECT_FALSE(HudManager::IsShowOver());
    Play(2);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(hidden, 0);
    EXPECT_TRUE(HudManager::IsShowOver());
    for (const char* group : Groups)
        EXPECT_TRUE(IsSeen(group)) << group;

    HudManager::Hide();
    Play(1);
    HudManager::Show();
    Play(0.1);
    HudManager::Hide([&hidden] { ++hidden; });
    Play(2);
    EXPECT_EQ(hidden, 1);
    for (const char* group : Groups)
        EXPECT_FALSE(IsSeen(group)) << group;
    HudManager::Hide([&hidden] { ++hidden; });
    EXPECT_EQ(hidden, 2) << "it is hidden already";
}

TEST_F(HudManagerTest, TapsCountOnlyWhileNothingMovesOrIsLocked)
{
    Start();
    EnterHome();
    const auto tapShop = [this] {
        Click("Btn1");
        Play(1);
        const bool hasTurned = IsSeen("ShopBoard");
        HudManager::PageTo(HudManager::MainPage);
        Play(1);
        return hasTurned;
    };
    EXPECT_TRUE(tapShop());
    EXPECT_EQ(GlobalVars::PurchaseSource, "HUD");
    HudManager::LockEvent();
    EXPECT_FALSE(tapShop());
    HudManager::UnLockEvent();
    HudManager::SetFtueLock(true);
    EXPECT_FALSE(tapShop());
    HudManager::SetFtueLock(false);
    HudManager::Hide();
    HudManager::Show();
    EXPECT_FALSE(tapShop());
    EXPECT_TRUE(tapShop());
}

TEST_F(HudManagerTest, DecoratingTellsHowFarTheRoomIs)
{
    Start();
    EnterHome();
    const auto textOf = [](const char* name) {
        const Node* node = Scene::Find("ButtonBuild")->FindDeep(name);
        return node->IsActiveInHierarchy() ? node->Get<Text>()->Value() : "";
    };
    LocalUser& user = LocalUser::Current();
    user.UseStar(user.star, "Test");
    HudManager::RefreshBuildBtn();
    const std::string before = textOf("ProgressText");
    EXPECT_EQ(before.substr(0, 2), "0/");
    EXPECT_EQ(textOf("CanBuildCount"), "") << "without stars, nothing can be built";

    user.AddStar(100, "Test", false);
    auto* rooms = UserRoomManager::Instance();
    const std::vector<int> offers = rooms->GetCanBuildFurnituresId(0);
    HudManager::RefreshBuildBtn();
    EXPECT_EQ(textOf("CanBuildCount"), std::to_string(offers.size()));
    rooms->UnlockFurniture(0, offers[0]);
    HudManager::RefreshBuildBtn();
    EXPECT_EQ(textOf("ProgressText"), "1" + before.substr(1));

    // A newer room is open, but its art is not on the device.
    user.SetFixedViewRoomIndex(0);
    HudManager::RefreshBuildBtn();
    EXPECT_EQ(textOf("CanBuildCount"), "!");
    EXPECT_EQ(textOf("FinishText"), "New room!");
    EXPECT_EQ(textOf("ProgressText"), "");
}

// Adverts are ready only some seconds after the home screen.
TEST_F(HudManagerTest, TheShopTellsOfPresentsThatComeWhileThePlayerLooks)
{
    Start();
    EnterHome();
    LocalUser::Current().mergeLevel = MergeBaseSettingData::Instance->OpenDailyRewardLevel;
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return DailyRewardManager::GetRedDotCount() == 4; }));
    Play(1.1);
    EXPECT_EQ(Scene::Find("TextShopDot")->Get<Text>()->Value(), "4");
}

TEST_F(HudManagerTest, ThePageWithTheGamesSaysWhenTheyCanBePlayed)
{
    Start();
    EnterHome();
    HudManager::PageTo(HudManager::SubGamePage);
    Play(1);
    const Node* game = Scene::Find("TimeMergeBoard");
    const Node* tip = game->FindDeep("TipText");
    const int openLevel = TimeMergeSettingData::Instance->openLevel;
    EXPECT_TRUE(tip->IsActiveInHierarchy());
    EXPECT_NE(tip->Get<Text>()->Value().find(std::to_string(openLevel)), std::string::npos);
    LocalUser::Current().mergeLevel = openLevel;
    for (int day = 0; day < 2; ++day) { // rush hour is there every day
        MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH);
        EXPECT_FALSE(tip->IsActiveInHierarchy());
        EXPECT_TRUE(game->FindDeep("PlayButton")->IsActive());
        Clock::Shift(TicksPerDay);
    }
}

TEST_F(HudManagerTest, SettingsAreKept)
{
    Start();
    EnterHome();
    HudManager::PageTo(HudManager::SettingPage);
    Play(1);
    const auto isOn = [](const char* row) { return Scene::Find(row)->FindDeep("On")->IsActive(); };
    for (const char* row : { "MusicBtn", "SoundBtn", "VibrationBtn" }) {
        EXPECT_TRUE(isOn(row)) << row;
        Click(row);
        EXPECT_FALSE(isOn(row)) << row;
    }
    const int shaken = Haptics::PlayedCount();
    Haptics::LightImpact();
    EXPECT_EQ(Haptics::PlayedCount(), shaken);
    Click("SoundBtn");
    Stop();
    Start();
    EnterHome();
    EXPECT_FALSE(GameAudioManager::IsMusicOpen());
    EXPECT_TRUE(GameAudioManager::IsSoundOpen());
    EXPECT_FALSE(isOn("MusicBtn"));
    EXPECT_TRUE(isOn("SoundBtn"));
    EXPECT_FALSE(isOn("VibrationBtn"));
}

TEST_F(HudManagerTest, AFlickOfTheFingerTurnsThePage)
{
    Start();
    EnterHome();
    Input::FingerDown(0, { 80, 120 });
    for (int x = 80; x >= 40; x -= 3) { // in a quarter of a second
        Input::FingerMove(0, { static_cast<float>(x), 120 });
        Play(1 / 60.);
    }
    Input::FingerUp(0, { 40, 120 });
    Play(1);
    EXPECT_TRUE(IsSeen("SubGameBoard"));
}

TEST_F(HudManagerTest, TheGamesOfADayComeAtMidnight)
{
    Clock::UseVirtualTime(DateTime { .year = 2026, .month = 2, .day = 27, .hour = 12 }.ToTicks()); // Friday
    Start();
    EnterHome();
    HudManager::PageTo(HudManager::SubGamePage);
    Play(1);
    const Node* mine = Scene::Find("SubGameBoard")->FindDeep("GoldMergeBoard");
    EXPECT_FALSE(mine->IsActive());
    for (const bool isOpen : { true, true, false }) { // at the weekend
        Clock::Shift(TicksPerDay);
        Play(0.1);
        EXPECT_EQ(mine->IsActive(), isOpen);
    }
}

// On a tablet, too, where the screen shows more than the design's width.
TEST_F(HudManagerTest, TheRoomFollowsThePagesInTheSameFrame)
{
    Start(180, 240);
    EnterHome();
    EXPECT_NEAR(RoomOnScreen(), 0, 1e-4);
    Input::FingerDown(0, { 150, 120 });
    Play(1 / 60.);
    for (int x = 150; x >= 60; x -= 10) {
        Input::FingerMove(0, { static_cast<float>(x), 120 });
        Play(1 / 60.);
        const float page = GlobalVars::cameraUI->WorldToViewport(Scene::Find("MainBoard")->Position()).x;
        EXPECT_NEAR(RoomOnScreen(), page - 0.5f, 1e-3) << x;
    }
    EXPECT_LT(RoomOnScreen(), -0.4f);
    Input::FingerUp(0, { 60, 120 });
    Play(1);
    EXPECT_TRUE(IsSeen("SubGameBoard"));
    EXPECT_NEAR(RoomOnScreen(), -1, 1e-3);

    HudManager::Hide();
    Play(1);
    HudManager::PageTo(HudManager::MainPage);
    EXPECT_NEAR(RoomOnScreen(), 0, 1e-3) << "nobody sees the pages turn: the room is back at once";
    HudManager::Show();
    Play(1 / 60.);
    EXPECT_TRUE(IsSeen("MainBoard"));
    EXPECT_FALSE(IsSeen("SubGameBoard"));
}

}
