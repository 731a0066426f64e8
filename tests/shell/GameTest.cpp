/*
 * Plays the whole game through the fixture and looks at the singletons and files that it leaves.
 * Time passes only while frames are played, so each effect needs a Play or PlayUntil before it is
 * checked. Tests about saves stop the game and start it again in the same folder. Where the phone
 * is meant to end the game, they copy the save file early and put it back after Stop, which undoes
 * all that was written in between.
 */
#include "shell/GameTest.h"

#include "economy/HeartConfig.h"
#include "economy/HeartManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/FolderLock.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/HitTest.h"
#include "framework/App.h"
#include "framework/CountDownManager.h"
#include "framework/State.h"
#include "framework/VariantAtlasUtils.h"
#include "shell/FingerManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/UILoading.h"
#include "shell/UIMainLoading.h"

#include <filesystem>
#include <optional>

TEST_F(GameTest, LeadsFromTheLogoToTheHome)
{
    Start();
    EXPECT_FALSE(IsShown("UILogin"));
    EXPECT_TRUE(UIMainLoading::Instance());
    EnterHome();
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return !UIMainLoading::Instance() && !IsShown("UILoading"); }));
    EXPECT_TRUE(dynamic_cast<MapState*>(App::Instance()->CurentState()));
    EXPECT_FALSE(GameBundleManager::HasLoaded("ui/ui_login"));
    EXPECT_EQ(LocalUser::Current().coins, MergeBaseSettingData::Instance->DefaultCoin);
    EXPECT_TRUE(VariantAtlasUtils::IsVariantEnabled());
}

// Whatever lies there, a finger reaches nothing but the loading window.
TEST_F(GameTest, NothingCanBeTouchedWhileARoomLoads)
{
    // The button counts as reached when the topmost touched graphic is the button or lies inside
    // it. While it is missing or beyond the screen's height, the answer is no.
    const auto reachesCounters = [] {
        const Node* button = Scene::Find("ButtonCoin");
        if (!button)
            return false;
        const Vec2 place = GlobalVars::cameraUI->WorldToScreen(button->Position()).XY();
        const Graphic* touched = place.y < Screen::Height() ? TouchedGraphic(place) : nullptr;
        return touched && touched->GetNode().IsInside(button);
    };
    const auto isLoading = [] { return IsShown("UILoading"); };
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    // EnterHome would play on until loading is over, and the time that matters here would be
    // missed.
    Click("BtnLogin");
    // The first load comes from the login, the second from the ReloadState at the end of the first
    // round.
    for (int load = 0; load < 2; ++load) {
        ASSERT_TRUE(PlayUntil(LongEnough, isLoading));
        DialogManager::Instance()->SetFinishGroup(1, 0); // no story after it
        LocalUser::Current().closeFTUE = true;
        // Stops at whichever comes first. If a finger gets through too early, the loading window
        // is still shown and the next check fails.
        ASSERT_TRUE(PlayUntil(LongEnough, [&] { return !isLoading() || reachesCounters(); }));
        EXPECT_FALSE(isLoading()) << load;
        Play(1);
        EXPECT_TRUE(reachesCounters());
        App::Instance()->ReloadState(std::make_unique<MapState>(-1));
    }
}

TEST_F(GameTest, APauseSavesWhatTheNextStartFinds)
{
    Start();
    EnterHome();
    LocalUser::Current().AddCoin(77, "Test", true);
    const int coins = LocalUser::Current().coins;
    CountDownManager::Instance()->StartCountDown("Offer", 1000, CountDownManager::CountDownType::Local);
    Application::SetPaused(true);
    // The pause writes in the background, so the file may be copied only after that work is done.
    BackgroundWork::WaitForAll();
    EXPECT_NE(Preferences::GetString("CountDownString").find("Offer"), std::string::npos);
    // The phone ends the game without a word, long after it has written.
    std::filesystem::copy_file(folder / "save", folder / "kept");
    Application::SetPaused(false);
    LocalUser::Current().AddCoin(1000, "Test", true);
    Stop();
    // Comes after Stop, or a late write could replace the old file. The 1000 coins are gone with
    // it, while the 77 must be there.
    std::filesystem::copy_file(
        folder / "kept", folder / "save", std::filesystem::copy_options::overwrite_existing);

    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().coins, coins);
}

TEST_F(GameTest, EnergyThatRefilledWhileClosedOutlivesAKill)
{
    Start();
    EnterHome();
    // Leaves 30 hearts. The hour while the game is closed has to bring more than 30 new ones, and
    // 60 are then spent.
    HeartManager::UseHeart("Test", HeartManager::HeartCount() - 30, true);
    Play(2);
    Stop();
    Clock::Shift(3600 * TicksPerSecond);
    Start();
    EnterHome();
    Play(1);
    const int refilled = HeartManager::HeartCount();
    EXPECT_GT(refilled, 60);

    // What it was spent on is not saved yet when the phone ends the game.
    std::filesystem::copy_file(folder / "save", folder / "kept");
    HeartManager::UseHeart("Test", 60, true);
    Play(10);
    Stop();
    std::filesystem::copy_file(
        folder / "kept", folder / "save", std::filesystem::copy_options::overwrite_existing);
    Start();
    EnterHome();
    // Hearts may go on refilling during the new start, so there can be more than before.
    EXPECT_GE(HeartManager::HeartCount(), refilled);
}

TEST_F(GameTest, ASecondGameLeavesTheSaveAlone)
{
    std::optional<FolderLock> firstGame(folder / "data");
    EXPECT_THROW(Start(), std::runtime_error);
    firstGame.reset();
    Start();
    EnterHome();
    // The running game now holds the lock itself, so nobody else gets it.
    EXPECT_THROW(FolderLock(folder / "data"), std::runtime_error);
}

TEST_F(GameTest, TheClockMayBeMovedAtWill)
{
    Start();
    EnterHome();
    // The shifts add up: 1, -364, 36 and at last -19964 days, which is in 1971.
    for (const int days : { 1, -365, 400, -20000 }) {
        Clock::Shift(days * TicksPerDay);
        Play(2);
        Application::SetPaused(true);
        Application::SetPaused(false);
        Play(2);
        EXPECT_TRUE(HudManager::IsShowOver()) << days;
    }
}

TEST_F(GameTest, ANonsensicalSaveStartsANewGameAndIsKept)
{
    Files::Write(folder / "save", "{\"coins\": lots}");
    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().mergeLevel, 1);
    bool isKept = false;
    // The name of the kept file does not matter; it is known by its exact content.
    for (const auto& file : std::filesystem::directory_iterator(folder / "."))
        isKept |= file.is_regular_file() && Files::Read(file.path()) == "{\"coins\": lots}";
    EXPECT_TRUE(isKept);
}

TEST_F(GameTest, AFingerThatIsPlayedAgainForgetsWhatItDid)
{
    Start();
    EnterHome();
    FingerManager& fingers = *FingerManager::Instance();
    int ends = 0;
    // 100 for the first finger and 1 for the second show in one number who called back: 1 means
    // the second alone, 101 both.
    fingers.PlayClickFinger({}, [&] { ends += 100; });
    Play(0.1);
    fingers.PlayClickFinger({}, [&] { ++ends; });
    Play(0.1);
    fingers.HideAllFinger();
    EXPECT_EQ(ends, 1);
}
