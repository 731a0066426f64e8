#include "events/battle_pass/BattlePassManager.h"
#include "economy/ExtraStarManager.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/battle_pass/UIBattlePass.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "framework/GameDebug.h"
#include "merging/ItemGroups.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchaseOrder.h"
#include "ui/StateUI.h"

namespace {
constexpr const char* SaveKey = "UserBattlePassData";
constexpr Ticks Season = 28 * TicksPerDay;
using enum MergeReward::RewardType;

// Each level takes 10 points. Level n, from 1, gives n coins to everybody and n diamonds for the ticket.
class BattlePassManagerTest : public GameTest {
protected:
    ~BattlePassManagerTest() override { LocalStore::SetAnswer(LocalStore::Answer::Sells); }

    void Begin()
    {
        Start();
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
        BattlePassSettingData& settings = *BattlePassSettingData::Instance;
        settings.expConfigs = { 10 };
        settings.freeRewards.clear();
        settings.paidRewards.clear();
        for (int lv = 1; lv <= BattlePassData::Levels; ++lv) {
            settings.freeRewards.push_back({ { { .type = Coin, .count = lv } } });
            settings.paidRewards.push_back({ { { .type = Diamond, .count = lv } } });
        }
        LocalUser::Current().mergeLevel = settings.OpenLevel;
        DB::SetInt("MergeLevel", settings.OpenLevel);
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        Play(1.5);
    }
    static BattlePassManager& Pass() { return *BattlePassManager::Instance(); }
    static std::pair<int, int> Purse()
    {
        return { LocalUser::Current().coins, LocalUser::Current().diamond };
    }
    void Travel(Ticks way) // in time
    {
        Clock::Shift(way);
        Play(2);
    }
    // What the player has got since he had this.
    static std::pair<int, int> Since(std::pair<int, int> before)
    {
        return { Purse().first - before.first, Purse().second - before.second };
    }
    // The end window of a season comes by itself, among others.
    void TakeWhatWasLeft()
    {
        for (int i = 0; i < 10 && Pass().HasSettlement(); ++i) {
            CurrentUI().ClosePop();
            Play(1.5);
        }
    }
    void Buy()
    {
        BattlePassManager::BuyTicket("Test");
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
        Click("StoreBuyBtn");
        Play(1);
    }
};
}

TEST_F(BattlePassManagerTest, PointsRaiseTheLevelAndEachRewardIsGivenOnce)
{
    Begin();
    ASSERT_TRUE(Pass().CurrentData());
    EXPECT_EQ(Pass().WaittingCollectRewardCount(), 1) << "the first level is there at once";
    Pass().OnGetExp(25);
    EXPECT_EQ(Pass().CurrentData()->level, 3);
    EXPECT_EQ(Pass().CurrentData()->exp, 5);

    const auto before = Purse();
    EXPECT_TRUE(Pass().AcceptReward(2, true));
    for (const auto& [lv, free] : { std::pair(2, true), std::pair(3, true), std::pair(1, false),
             std::pair(-1, true), std::pair(20, true) })
        EXPECT_FALSE(Pass().AcceptReward(lv, free)) << lv << free;
    EXPECT_EQ(Since(before), std::pair(3, 0));

    Pass().OnGetExp(1000);
    EXPECT_TRUE(Pass().FinishPass());
    EXPECT_TRUE(PlayUntil(3, [] { return IsShown("UIBattlePass"); }));
}

TEST_F(BattlePassManagerTest, PointsOfContentThatAskedForMoreAreLevelsNow)
{
    Begin();
    BattlePassSettingData::Instance->expConfigs = { 50 };
    Pass().OnGetExp(45);
    ASSERT_EQ(Pass().CurrentData()->level, 1);
    LocalUser::Current().SaveUserData();
    Stop();
    Begin();
    Play(2);
    EXPECT_EQ(Pass().CurrentData()->level, 5);
    EXPECT_EQ(Pass().CurrentData()->exp, 5);
}

TEST_F(BattlePassManagerTest, ASeasonThatEndsPaysWhatWasReachedOnce)
{
    Begin();
    Pass().OnGetExp(25);
    Pass().AcceptReward(0, true);
    const auto before = Purse();
    for (const bool toBag : { false, true }) // 3 points each: together one level more
        MergeLogic::Instance()->SetMergeItem({ 0, 0 }, ItemGroup::BattlePass, 1, toBag);
    LocalUser::Current().SaveUserData();
    Clock::Shift(Season); // the game is closed
    Stop();
    Begin();
    ASSERT_EQ(Pass().CurrentData()->level, 1) << "the next season has begun";
    LocalUser::Current().SaveUserData();
    Kill(); // just before or while the player takes it
    Begin();
    TakeWhatWasLeft();
    EXPECT_EQ(Since(before), std::pair(2 + 3 + 4, 0));
    EXPECT_EQ(MergeLogic::Instance()->GetAreaItemCount(ItemGroup::BattlePass * 100 + 1), 0);
    Play(3);
    EXPECT_FALSE(Pass().HasSettlement());
}

// Nothing else on the screen would go on.
TEST_F(BattlePassManagerTest, ASeasonThatEndsDuringTheClimbHoldsNothingUp)
{
    Begin();
    const FlowManager& flows = App::Instance()->GlobalFlowManager();
    for (const double seconds : { 0.1, 0.8, 1.6, 2.4 }) {
        SCOPED_TRACE(seconds);
        Pass().OnGetExp(35);
        CurrentUI().Pop<UIBattlePass>();
        ASSERT_TRUE(PlayUntil(5, [&flows] { return flows.IsRunning(); }));
        Play(seconds);
        EXPECT_TRUE(flows.IsRunning()) << "it is still being shown";
        Clock::Shift(Season);
        EXPECT_TRUE(PlayUntil(10, [&flows] { return !flows.IsRunning(); }));
        TakeWhatWasLeft();
    }
}

TEST_F(BattlePassManagerTest, AClockThatGoesForwardAndBackNeitherPaysTwiceNorTakesAnything)
{
    Begin();
    Pass().OnGetExp(15);
    EXPECT_EQ(ExtraStarManager::AddCount(), 0);
    Buy();
    EXPECT_TRUE(Pass().IsPaidUser());
    EXPECT_EQ(ExtraStarManager::AddCount(), 1);
    const auto before = Purse();
    const auto travel = [this](Ticks way) {
        LocalUser::Current().SaveUserData();
        Clock::Shift(way);
        Stop();
        Begin();
        TakeWhatWasLeft();
    };
    for (int i = 0; i < 2; ++i) {
        travel(Season);
        EXPECT_EQ(Pass().CurrentData()->level, 1);
        EXPECT_FALSE(Pass().IsPaidUser());
        travel(-Season);
        EXPECT_EQ(Pass().CurrentData()->level, 2);
        EXPECT_TRUE(Pass().IsPaidUser());
        EXPECT_EQ(Since(before), std::pair(1 + 2, 2));
    }
}

TEST_F(BattlePassManagerTest, AnotherSaveBringsItsOwnSeason)
{
    Begin();
    Pass().OnGetExp(50);
    DB::DeleteKey(SaveKey);
    Pass().ReloadOnSyncToClient();
    EXPECT_FALSE(Pass().CurrentData());
    Play(1.5);
    ASSERT_TRUE(Pass().CurrentData());
    EXPECT_EQ(Pass().CurrentData()->level, 1);

    DB::SetString(SaveKey, R"({"finishTicks":9223372036854775807})"); // begun when no calendar was there
    Pass().ReloadOnSyncToClient();
    EXPECT_NE(Pass().GetDeltaTime(true), "");

    GameDebug::CloseLog(true);
    DB::SetString(SaveKey, "{broken");
    Pass().ReloadOnSyncToClient();
    EXPECT_FALSE(Pass().CurrentData());
    DB::SetString(SaveKey, R"({"finishTicks":0,"paid":true,"exp":-3,"level":99,"getRewards":[3]})");
    Pass().ReloadOnSyncToClient();
    EXPECT_TRUE(Pass().FinishPass());
    EXPECT_EQ(Pass().WaittingCollectRewardCount(), 2 * 19);
}

TEST_F(BattlePassManagerTest, ATicketBringsItsGoodsWheneverItArrives)
{
    Begin();
    for (int season = 0; season < 5; ++season) { // he has had one for months
        Pass().OnSold({});
        Travel(Season);
        TakeWhatWasLeft();
    }
    const int energy = HeartManager::HeartCount(), room = HeartManager::MaxCount;
    const auto before = Purse();
    Pass().OnGetExp(10);
    LocalStore::SetAnswer(LocalStore::Answer::AfterRestart);
    Buy();
    EXPECT_FALSE(Pass().IsPaidUser());
    LocalUser::Current().SaveUserData();
    Clock::Shift(Season);
    Stop();
    Begin();
    const auto comesBehindTheNews = [] {
        if (CurrentUI().CurrentPop())
            CurrentUI().ClosePop();
        return Pass().IsPaidUser();
    };
    ASSERT_TRUE(PlayUntil(10, comesBehindTheNews)) << "it holds for the new season";
    TakeWhatWasLeft();
    EXPECT_EQ(Since(before), std::pair(1 + 2, 1 + 2)) << "and pays what was reached in its own";
    EXPECT_GE(HeartManager::HeartCount(), energy + BattlePassManager::TicketEnergy);
    EXPECT_EQ(HeartManager::MaxCount, room + BattlePassManager::TicketEnergy);

    Pass().OnSold({}); // a second one is good for the next season
    LocalUser::Current().SaveUserData();
    Clock::Shift(Season);
    Stop();
    Begin();
    EXPECT_TRUE(Pass().IsPaidUser());
}

// The store brings it to a phone that knows nothing of it, and this one hears of it from the account.
TEST_F(BattlePassManagerTest, ATicketThatCameToAnotherPhoneHoldsHereToo)
{
    Begin();
    PurchaseOrder order(PurchaseSetting::Instance->GetPurchaseItem(BattlePassManager::PurchaseCode));
    ShopManager::OnRefillOrder(order);
    EXPECT_EQ(order.offerEnd, Pass().CurrentData()->finishTicks);
    order.wasGiven = true;
    Pass().OnSold(order);
    EXPECT_TRUE(Pass().IsPaidUser());

    order.offerEnd += 2 * Season; // that phone's clock was ahead
    Travel(Season);
    EXPECT_FALSE(Pass().IsPaidUser());
    Pass().OnSold(order);
    EXPECT_TRUE(Pass().IsPaidUser());

    for (const bool hasTicket : { true, false }) {
        const Ticks end = Pass().CurrentData()->finishTicks;
        Clock::Shift(end - GlobalVars::TimeNow() - TicksPerDay / 4);
        EXPECT_EQ(Pass().IsPaidUser(), hasTicket);
        order.offerEnd = end + Season; // that phone was further east, where the next season had begun
        Pass().OnSold(order);
        Travel(TicksPerDay / 2);
        EXPECT_TRUE(Pass().IsPaidUser());
        Travel(Season);
    }
}

TEST_F(BattlePassManagerTest, ATicketBelongsToItsSeasonWhateverTheClockSays)
{
    Begin();
    Travel(Season);
    PurchaseOrder order;
    order.offerEnd = Pass().CurrentData()->finishTicks;
    Pass().OnSold(order);
    for (const Ticks way : { -Season, Season, 6 * Season }) { // it stands wrong for a moment
        Travel(way);
        EXPECT_EQ(Pass().IsPaidUser(), way == Season);
    }
    for (int season = 0; season < 6; ++season) // others come before he is back
        Travel(Season);
    Travel(-12 * Season);
    EXPECT_TRUE(Pass().IsPaidUser());
}

TEST_F(BattlePassManagerTest, ATicketForAKnownSeasonThatIsStillToComePaysOnce)
{
    Begin();
    for (const Ticks left : { 3 * TicksPerDay, TicksPerDay / 4 }) {
        const Ticks end = Pass().CurrentData()->finishTicks;
        Clock::Shift(end - GlobalVars::TimeNow() - left);
        Clock::Shift(Season); // he buys it there, and the store answers when he is back
        Play(2);
        PurchaseOrder order;
        order.offerEnd = Pass().CurrentData()->finishTicks;
        Travel(-Season);
        Pass().OnSold(order);
        const bool isPaid = Pass().IsPaidUser();
        EXPECT_EQ(isPaid, left > TicksPerDay);
        Travel(Season);
        EXPECT_NE(isPaid, Pass().IsPaidUser());
        Travel(Season);
        EXPECT_FALSE(Pass().IsPaidUser());
    }
}

// The save was lost, and the purchase comes back to a new one.
TEST_F(BattlePassManagerTest, ATicketWaitsForAPlayerWhoBeginsAnew)
{
    Begin();
    PurchaseOrder order;
    order.wasGiven = true;
    order.offerEnd = Pass().CurrentData()->finishTicks;
    DB::DeleteKey(SaveKey);
    LocalUser::Current().mergeLevel = 1;
    Pass().ReloadOnSyncToClient();
    Pass().OnSold(order);
    ASSERT_FALSE(Pass().CurrentData());
    LocalUser::Current().mergeLevel = BattlePassSettingData::Instance->OpenLevel;
    Play(2);
    EXPECT_TRUE(Pass().IsPaidUser());
}

TEST_F(BattlePassManagerTest, ATicketThatAnotherSaveHasHadIsOnlyGoodForItsSeason)
{
    Begin();
    PurchaseOrder order;
    order.wasGiven = true;
    for (const Ticks end : { Ticks { 0 }, Pass().CurrentData()->finishTicks - Season }) {
        order.offerEnd = end;
        Pass().OnSold(order);
        EXPECT_FALSE(Pass().IsPaidUser());
    }
    order.offerEnd = Pass().CurrentData()->finishTicks;
    Pass().OnSold(order);
    EXPECT_TRUE(Pass().IsPaidUser());
    Pass().OnSold(order); // bought on a phone that had not heard of the first one
    Travel(Season);
    EXPECT_TRUE(Pass().IsPaidUser()) << "it holds for the next season";
    Travel(Season);
    EXPECT_FALSE(Pass().IsPaidUser());
}
