#include "shop/piggy_bank/PiggyBankManager.h"
#include "engine/input/Input.h"
#include "framework/GameDebug.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "shop/purchases/PurchaseOrder.h"
#include "ui/StateUI.h"

namespace {
using Tuple = std::tuple<int, int>; // level, diamonds

// Three levels with 100, 200 and 400 diamonds, each for a day.
class PiggyBankManagerTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        PiggyBankSettingData& settings = *PiggyBankSettingData::Instance;
        settings.levelConfig = { { 15, 0.5f, 24, 100 }, { 16, 0.5f, 24, 200 }, { 17, 0.5f, 24, 400 } };
        settings.starToDiamondTime = { 0.5f, 2 };
        bank = PiggyBankManager::Instance();
    }
    void Be(int level, int diamonds)
    {
        DB::SetString("UserPiggyBankData",
            fmt::format(R"({{"currentLevel":{},"endTick":{},"currentDiamond":{}}})", level,
                GlobalVars::TimeNow() + TicksPerDay, diamonds));
        bank->ReloadOnSyncToClient();
    }
    Tuple State() const { return { bank->CurrentLevel(), bank->CurDiamond() }; }
    // Of the present bank, for as many diamonds.
    PurchaseOrder Order(int diamonds) const
    {
        PurchaseOrder order;
        order.gives = { { .type = MergeReward::RewardType::Diamond, .count = diamonds } };
        order.offerEnd = bank->EndOf(bank->CurPurchaseId());
        return order;
    }

    PiggyBankManager* bank = nullptr;
};
}

TEST_F(PiggyBankManagerTest, FillsWithStarsUpToItsLimit)
{
    EXPECT_EQ(bank->CurDiamond(), 0);
    bank->OnGetStar(7); // in the second in which it opens
    EXPECT_EQ(State(), Tuple(0, 3));
    bank->OnGetStar(1000);
    EXPECT_EQ(State(), Tuple(0, 100));
    EXPECT_EQ(bank->CurProgress(), 1);

    Be(2, 0);
    bank->OnGetStar(10); // the rates are too few
    EXPECT_EQ(State(), Tuple(2, 20));
    Be(7, 5000);
    EXPECT_EQ(State(), Tuple(2, 400));
    Be(-1, -5);
    EXPECT_EQ(State(), Tuple(0, 0));
    GameDebug::CloseLog(true);
    DB::SetString("UserPiggyBankData", "{broken");
    bank->ReloadOnSyncToClient();
    EXPECT_EQ(State(), Tuple(0, 0));
}

// A phone may have older content for a while.
TEST_F(PiggyBankManagerTest, ALevelThatTheContentLacksKeepsItsDiamonds)
{
    Be(2, 350);
    const auto levels = PiggyBankSettingData::Instance->levelConfig;
    PiggyBankSettingData::Instance->levelConfig.pop_back();
    bank->OnGetStar(50);
    EXPECT_EQ(State(), Tuple(1, 200));
    bank->OnSold(16, Order(200));
    EXPECT_EQ(State(), Tuple(1, 150));
    PiggyBankSettingData::Instance->levelConfig = levels;
    EXPECT_EQ(State(), Tuple(2, 150));
}

TEST_F(PiggyBankManagerTest, ABankMoreThanHalfFullGetsALastChance)
{
    struct Case {
        int level, diamonds;
        bool lastChance;
        Tuple after;
    };
    for (const auto& [level, diamonds, lastChance, after] : {
             Case { 0, 50, false, { 0, 0 } },
             Case { 1, 100, false, { 0, 0 } },
             Case { 2, 200, false, { 2, 0 } },
             Case { 1, 101, true, { 1, 101 } },
         }) {
        Be(level, diamonds);
        bank->CheckData();
        EXPECT_EQ(State(), Tuple(level, diamonds)) << "its time is not over";
        Clock::Shift(TicksPerDay);
        bank->CheckData();
        EXPECT_EQ(bank->WaittingResetData(), lastChance);
        EXPECT_EQ(State(), after);
    }
    bank->LevelDown();
    EXPECT_EQ(State(), Tuple(0, 0));
    EXPECT_FALSE(bank->WaittingResetData());

    Clock::Shift(-30 * TicksPerDay);
    EXPECT_EQ(bank->GetTimeString(), "1d");
    bank->CheckData();
    EXPECT_EQ(bank->GetTimeString(), "1d");
}

TEST_F(PiggyBankManagerTest, AClockThatWasWrongTakesNothingOutOfIt)
{
    Be(1, 10);
    Clock::Shift(TicksPerDay);
    bank->CheckData();
    ASSERT_EQ(State(), Tuple(0, 0));
    Be(1, 90);
    for (const Ticks way : { -TicksPerDay, -9 * TicksPerDay, 9 * TicksPerDay }) {
        Clock::Shift(way);
        bank->CheckData();
        bank->OnGetStar(1);
        Clock::Shift(-way);
        bank->CheckData();
    }
    EXPECT_EQ(State(), Tuple(1, 90 + 2));
}

TEST_F(PiggyBankManagerTest, ABankFromAWrongClockIsNotLost)
{
    Be(1, 10);
    Clock::Shift(30 * TicksPerDay);
    bank->CheckData(); // the next one begins
    bank->OnDev(20);
    for (const Ticks way : { -30 * TicksPerDay, TicksPerDay }) { // back, and to the end of the first
        Clock::Shift(way);
        bank->CheckData();
    }
    EXPECT_EQ(State(), Tuple(0, 20));
    Clock::Shift(TicksPerDay);
    bank->CheckData();
    EXPECT_EQ(State(), Tuple(0, 0)) << "it has no more time than others";
}

TEST_F(PiggyBankManagerTest, ItsTimeWaitsForWhoIsBuyingIt)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    Play(2); // the store opens, too
    for (const char* answer : { "StoreCancelBtn", "StoreBuyBtn" }) {
        Be(1, 150);
        bank->OnBuy();
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
        Clock::Shift(TicksPerDay);
        Play(3);
        EXPECT_FALSE(CurrentUI().CurrentPop()) << "over the store's sheet";
        EXPECT_EQ(State(), Tuple(1, 150));
        Click(answer);
        Play(2);
        CurrentUI().ClosePop();
    }
    EXPECT_EQ(State(), Tuple(2, 0));
}

TEST_F(PiggyBankManagerTest, WhoHasPaidIsNotAskedToLetItGo)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    Play(2);
    LocalStore::SetAnswer(LocalStore::Answer::Late);
    for (const bool isLastChance : { false, true }) {
        Be(1, 150);
        if (isLastChance)
            Clock::Shift(TicksPerDay);
        else
            bank->PopWindow(false);
        ASSERT_TRUE(PlayUntil(10, [] { return IsShown("UIPiggyBankBuy"); }));
        Click("BuyBtn");
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
        Click("StoreBuyBtn");
        ASSERT_TRUE(PlayUntil(65, [] { return IsShown("UIMessageBox"); }));
        Click("ButtonCenter");
        Play(0.4);
        Click("UIPiggyBankBuy", "CloseBtn");
        if (!isLastChance)
            Clock::Shift(TicksPerDay);
        Play(3);
        EXPECT_FALSE(CurrentUI().CurrentPop());
        EXPECT_TRUE(PlayUntil(15, [this] { return State() == Tuple(2, 0); }));
        Play(2);
        CurrentUI().ClosePop(); // the diamonds
        Play(1);
    }
}

TEST_F(PiggyBankManagerTest, TheLastChanceIsOnlyLetGoOnPurpose)
{
    LocalUser::Current().mergeLevel = PiggyBankSettingData::Instance->OpenLevel;
    Be(2, 400);
    Clock::Shift(TicksPerDay);
    ASSERT_TRUE(PlayUntil(10, [] { return IsShown("UIPiggyBank"); }));
    Clock::Shift(-TicksPerDay); // the clock was wrong
    Play(2);
    EXPECT_FALSE(bank->WaittingResetData());
    EXPECT_FALSE(CurrentUI().CurrentPop());
    Clock::Shift(TicksPerDay);
    ASSERT_TRUE(PlayUntil(10, [] { return IsShown("UIPiggyBank"); }));
    const auto answer = [this](const char* button) {
        Click("CloseBtn");
        Play(1);
        ASSERT_TRUE(IsShown("UISecondConfirmation"));
        Click(button);
        Play(1);
    };
    answer("CancelBtn");
    EXPECT_TRUE(IsShown("UIPiggyBank"));
    EXPECT_EQ(State(), Tuple(2, 400));
    answer("SellBtn");
    EXPECT_EQ(State(), Tuple(2, 0));
    EXPECT_FALSE(CurrentUI().CurrentPop());
}

TEST_F(PiggyBankManagerTest, ASaleBringsTheNextLevelAndTakesNoMoreThanWasSold)
{
    struct Case {
        int level, diamonds, code, sold;
        Tuple after;
    };
    for (const auto& [level, diamonds, code, sold, after] : {
             Case { 0, 80, 15, 80, { 1, 0 } },
             Case { 0, 90, 15, 80, { 1, 10 } }, // stars came in while the store was busy
             Case { 2, 400, 17, 400, { 2, 0 } },
         }) {
        Be(level, diamonds);
        bank->OnSold(code, Order(sold));
        EXPECT_EQ(State(), after);
        EXPECT_EQ(bank->LastBuyCount(), sold);
        EXPECT_EQ(bank->IsBuyingMaxLevel(), level == std::get<0>(after));
    }
    // Of an order that the store alone remembers, only the product is known.
    Be(1, 150);
    EXPECT_EQ(bank->DiamondsOf(16), 150);
    EXPECT_EQ(bank->DiamondsOf(17), 400);
    Be(1, 0);
    EXPECT_EQ(bank->DiamondsOf(16), 200);
}

TEST_F(PiggyBankManagerTest, WhoseBankIsGoneBeforeHisPaymentComesStillGetsTheNextLevel)
{
    Be(1, 150);
    PurchaseOrder order = Order(150);
    Clock::Shift(TicksPerDay);
    bank->CheckData();
    bank->LevelDown();
    bank->OnDev(30);
    ASSERT_EQ(State(), Tuple(0, 30));
    order.wasGiven = true;
    bank->OnSold(16, order);
    EXPECT_EQ(State(), Tuple(0, 30)) << "he has had it with another save";
    order.wasGiven = false;
    bank->OnSold(16, order);
    EXPECT_EQ(State(), Tuple(2, 30));
    Clock::Shift(-TicksPerDay);
    bank->CheckData();
    EXPECT_EQ(State(), Tuple(2, 30)) << "what was sold doesn't come back";
}

TEST_F(PiggyBankManagerTest, WhoBuysItBreaksItOpenAndSeesTheNext)
{
    Be(0, 80);
    const int diamonds = LocalUser::Current().diamond;
    bank->PopWindow(false);
    Play(2); // the store opens, too
    Click("BuyBtn");
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
    Click("StoreBuyBtn");
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIPiggyBankUpgrade"); }));
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + 80);
    EXPECT_EQ(State(), Tuple(1, 0));
    for (int tap = 0; tap < 3; ++tap) {
        EXPECT_TRUE(IsShown("UIPiggyBankUpgrade"));
        Input::PressKey(Key::Back);
        Play(5);
    }
    EXPECT_TRUE(IsShown("UIPiggyBank"));
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + 80);
}
