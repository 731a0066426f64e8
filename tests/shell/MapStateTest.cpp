/*
 * Plays the game at home and on its boards and checks which windows come by themselves, what they
 * wait for and what outlives a kill. A test enters home or the board, sets something going through
 * a singleton and then plays until a window appears. Where a window must stay away, PlayUntil runs
 * through its whole time and returns false. Most such checks have a counterpart in which the
 * window does come, so that it cannot be missing for some other reason.
 */
#include "shell/MapState.h"

#include "common_ui/UIDialog.h"
#include "economy/DailyRewardManager.h"
#include "economy/GameRewardManager.h"
#include "engine/draw/CalmScreen.h"
#include "event_boards/MergeViewSubGame.h"
#include "event_boards/MergeViewTime.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/SubGameScreenNormal.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeScreenNormal.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "framework/App.h"
#include "merging/ItemGroups.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GameManagers.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/FlashSalesManager.h"
#include "ui/StateUI.h"

namespace {
class MapStateTest : public GameTest {
protected:
    // Needs a game that is already at home. A failed ASSERT leaves just this helper and not the
    // test that called it.
    void PlayTimedGame()
    {
        GameBundleManager::OpenPackedBundles();
        GameManagers::Instance()->OpenEventBoard([] {
            return std::make_unique<TimeMergeLogic>(
                false, 0, std::make_unique<MergeViewTime>(), std::make_unique<TimeMergeScreenNormal>());
        });
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UITimeMergeStart"); }));
        // The start window lies over the timed game and has to go first.
        CurrentUI().ClosePop();
        Play(1);
    }
};
}

// Until then no lesson and no offer would come.
TEST_F(MapStateTest, NewLevelThatNobodyHasShownComesInAQuietMoment)
{
    Start();
    EnterHome();
    LocalUser::Current().AddMergeExp(100, "Test", true);
    // The level is only noted at first; the window comes later and clears the note.
    ASSERT_TRUE(LocalUser::Current().waittingShowLevelUp);
    EXPECT_TRUE(PlayUntil(10, [] { return IsShown("UILevelUp"); }));
    EXPECT_FALSE(LocalUser::Current().waittingShowLevelUp);
}

// Its clock would go on.
TEST_F(MapStateTest, ANewLevelWaitsForTheEndOfATimedGame)
{
    Start();
    EnterHome();
    PlayTimedGame();
    // Set by hand, so that no points have to be earned during the timed game.
    LocalUser::Current().waittingShowLevelUp = true;
    EXPECT_FALSE(PlayUntil(10, [] { return IsShown("UILevelUp"); }));
    GameManagers::Instance()->CloseEventBoard();
    // The note has outlived the ten seconds of waiting, and closing the board sets the window
    // free.
    EXPECT_TRUE(PlayUntil(10, [] { return IsShown("UILevelUp"); }));
}

// What the rewards lead to would take its place, and the board would be dead.
TEST_F(MapStateTest, TheEndOfAnEventsDayWaitsBehindRewards)
{
    Start();
    EnterHome();
    GameBundleManager::OpenPackedBundles();
    // Static, so that the lambdas can use it without capturing it.
    static constexpr auto Game = SubGameManager::SubGame::JewelMiner;
    GameManagers::Instance()->OpenEventBoard([] {
        return std::make_unique<SubGameLogic>(
            Game, std::make_unique<MergeViewSubGame>(Game), std::make_unique<SubGameScreenNormal>(Game));
    });
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return SubGameLogic::Instance()->IsPlaying(); }));
    // The reward window must be open before the day ends, or there would be nothing to wait
    // behind.
    GameRewardManager::Instance()->AppendMoney(5, "Test").Show(WindowMode::Pop);
    Play(1);
    SubGameLogic::Instance()->EndDay();
    Play(3);
    // Three seconds after the end of the day the rewards are still in front. The click closes
    // them, and only then may the event's last window come.
    ASSERT_TRUE(IsShown("UINewItem"));
    Click("Board");
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIJewelMinerEventEnd"); }));
    CurrentUI().CurrentPop()->TriggerBackKey();
    EXPECT_TRUE(PlayUntil(5, [] { return !SubGameLogic::Instance(); })) << "it leads home";
}

// They take some seconds to their banner, and then the pass shows what they have brought.
TEST_F(MapStateTest, TheBattlePassCoversNothingThatCameWhileItsPointsFlew)
{
    Start();
    EnterBoard();
    GameBundleManager::OpenPackedBundles();
    // The pass opens at this level, and without it the points would bring no window.
    LocalUser::Current().mergeLevel = BattlePassSettingData::Instance->OpenLevel;
    ASSERT_TRUE(PlayUntil(5, [] { return BattlePassManager::Instance()->NeedPopTipWindow(); }));
    // Puts a pass item on a free cell and collects it at once, which sends its points flying.
    const auto collectPoints = [] {
        MergeLogic& board = *MergeLogic::Instance();
        const Position cell = board.GetEmptyAreaPos();
        board.SetMergeItem(cell, ItemGroup::BattlePass, 0);
        board.RefreshArea();
        EXPECT_TRUE(board.CollectItem(cell));
    };
    collectPoints();
    // Opened while the points are still on their way, so the pass finds another window when they
    // arrive.
    GameRewardManager::Instance()->AppendMoney(5, "Test").Show(WindowMode::Pop);
    EXPECT_FALSE(PlayUntil(8, [] { return IsShown("UIBattlePass"); }));
    EXPECT_TRUE(IsShown("UINewItem"));
    Click("UINewItem(Clone)/Board");
    Play(4);
    // The same points with nothing in the way do bring the pass.
    collectPoints();
    EXPECT_TRUE(PlayUntil(8, [] { return IsShown("UIBattlePass"); }));
}

TEST_F(MapStateTest, WhoseGameCannotBeSavedIsToldOnceEachTime)
{
    Start();
    EnterHome();
    Play(2);
    // Saves once, waits up to five seconds for the message and closes it, so that the next call
    // starts without one.
    const auto isTold = [this] {
        LocalUser::Current().SaveUserData();
        const bool isTold = PlayUntil(5, [] { return IsShown("UIMessageBox"); });
        if (isTold)
            Click("ButtonCenter");
        Play(1);
        return isTold;
    };
    // The second round shows that a save that succeeds makes the next failure worth telling again.
    for (int time = 0; time < 2; ++time) {
        EXPECT_FALSE(isTold());
        std::filesystem::create_directory(folder / "save.tmp"); // in the way of the next version
        EXPECT_TRUE(isTold());
        EXPECT_FALSE(isTold());
        std::filesystem::remove(folder / "save.tmp");
    }
}

// Nobody misses half of the pictures at home and on the board; films, stories and timed games have them all.
TEST_F(MapStateTest, OnlyHomeAndBoardAreCalm)
{
    // The function may not be set yet, so it is tested before it is called.
    const auto isCalm = [] { return CalmScreen::OnlyDecorationMoves && CalmScreen::OnlyDecorationMoves(); };
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    EXPECT_FALSE(isCalm());
    EnterBoard();
    EXPECT_TRUE(PlayUntil(5, isCalm));
    Click("ButtonBack");
    ASSERT_TRUE(PlayUntil(5, [] { return HudManager::IsShowOver(); }));
    EXPECT_TRUE(PlayUntil(5, isCalm));
    UIDialog::ShowWholeDialog(*DialogManager::GetGroup(1), 1);
    // Must not be calm at any moment of these five seconds, not just at their end.
    EXPECT_FALSE(PlayUntil(5, isCalm)) << "a story is told";
    CurrentUI().ClosePop();
    EXPECT_TRUE(PlayUntil(5, isCalm));
    PlayTimedGame();
    EXPECT_FALSE(PlayUntil(5, isCalm)) << "the clock runs";
}

// Phones keep a game in memory for days.
TEST_F(MapStateTest, ANewDayBeginsWithoutANewStart)
{
    Start();
    EnterHome();
    // Takes today's free reward, so that only a new day can bring the next.
    DailyRewardManager::GetPack(true);
    Play(1);
    ASSERT_FALSE(DailyRewardManager::CanGetFreeReward());
    const int logins = App::TotalLoginCount();
    // Only the clock moves; the game runs on without Stop or Start.
    Clock::Shift(TicksPerDay);
    EXPECT_TRUE(PlayUntil(5, DailyRewardManager::CanGetFreeReward));
    Play(1);
    EXPECT_EQ(App::TotalLoginCount(), logins + 1);
}

TEST_F(MapStateTest, ANewDayBringsItsOffersAgain)
{
    Start();
    EnterHome();
    LocalUser::Current().SetFinishAllRoom(true);
    for (int day = 0; day < 2; ++day) {
        EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIStarExchange"); })) << day;
        CurrentUI().ClosePop();
        // Once closed, the offer must not return on the same day. The shift below then brings it
        // back in the second round.
        Play(3);
        EXPECT_FALSE(IsShown("UIStarExchange"));
        Clock::Shift(TicksPerDay);
    }
}

// The count-down to the next goods is kept elsewhere than the goods.
TEST_F(MapStateTest, WhatACountDownHasBroughtOutlivesAKill)
{
    // Lists the item in every slot, so that two states of the shop can be compared as a whole.
    const auto goods = [] {
        std::vector<int> items;
        for (int slot = 0; slot < FlashSalesManager::SlotCount; ++slot)
            items.push_back(FlashSalesManager::GetSale(slot)->item);
        return items;
    };
    Start();
    EnterHome();
    LocalUser::Current().AddMergeExp(5000, "Test", false);
    FlashSalesManager::Init();
    LocalUser::Current().SaveUserData();
    const std::vector<int> before = goods();
    Clock::Shift(13 * 3600 * TicksPerSecond);
    // Thirteen hours are enough for the count-down to run out and the goods to change.
    ASSERT_TRUE(PlayUntil(5, [&] { return goods() != before; }));
    const std::vector<int> newest = goods();
    Play(2);
    // Goes back to the file as it is now. No test code has saved since the goods changed, so the
    // game must have done it within the two seconds.
    Kill();
    Start();
    EnterHome();
    EXPECT_EQ(goods(), newest);
}

TEST_F(MapStateTest, WhatAnAdvertHasBroughtOutlivesAKill)
{
    Start();
    EnterHome();
    LocalUser::Current().AddCoin(1234, "Test", false);
    // Reports a finished video directly. No frame is played before the kill, so this call itself
    // has to save, together with the 1234 coins from before.
    QuillvanePlugin::Ads.OnCompleteShowAds(AdType::Video, "AddHeart", 0, "Test");
    const int coins = LocalUser::Current().coins;
    Kill();
    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().coins, coins);
}
