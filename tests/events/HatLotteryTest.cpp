#include "common_ui/UINoStar.h"
#include "economy/GameRewardManager.h"
#include "engine/core/Random.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "events/hat_lottery/UIHatLotteryEntry.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
using Lottery = HatLotteryManager;
using enum MergeReward::RewardType;

class HatLotteryTest : public GameTest {
protected:
    void Begin()
    {
        Start();
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        Random::Seed(7);
    }
    // After a kill: what was won shows itself at once.
    template <class Condition> bool ReturnUntil(const Condition& condition)
    {
        Start();
        EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
        Play(0.5);
        Click("BtnLogin");
        return PlayUntil(LongEnough, condition);
    }
    // A pick of the player; true when he has won.
    static bool Pick()
    {
        int index = -1;
        const bool isWon = Lottery::OnLottery();
        Lottery::OnGetReward(isWon, index);
        EXPECT_EQ(index >= 0, isWon);
        return isWon;
    }
};
}

TEST_F(HatLotteryTest, WinsThreeTimesInFourWhateverCameBefore)
{
    Begin();
    Lottery::StartPlay(); // the first play is a present
    while (!Lottery::IsFinish())
        EXPECT_TRUE(Pick());
    Lottery::OnFinsh(true);

    int picks = 0, wins = 0, afterWin = 0, winsAfterWin = 0;
    while (picks < 3000) {
        Lottery::StartPlay();
        bool hasWon = false;
        while (!Lottery::IsFinish()) {
            const bool isCertain = Lottery::IsLuckyRound() || Lottery::CurrentRound() == 1;
            const bool isWon = Pick();
            if (isCertain)
                EXPECT_TRUE(isWon);
            else {
                ++picks;
                wins += isWon;
                afterWin += hasWon;
                winsAfterWin += hasWon && isWon;
                hasWon = isWon;
            }
            if (!isWon)
                Lottery::OnGetRetryReward({ .type = Coin, .count = 1 });
        }
        Lottery::OnFinsh(true);
        GameRewardManager::Instance()->Finished();
    }
    EXPECT_NEAR(static_cast<double>(wins) / picks, 0.75, 0.03);
    EXPECT_NEAR(static_cast<double>(winsAfterWin) / afterWin, 0.75, 0.03);
}

TEST_F(HatLotteryTest, EachDayHasOneFreePlay)
{
    Begin();
    const auto playAfterRestart = [this](Ticks shift) {
        Clock::Shift(shift);
        Stop();
        Begin();
        const bool isFree = Lottery::GetPrice() == 0;
        Lottery::StartPlay();
        Lottery::OnFinsh(true);
        GameRewardManager::Instance()->Finished();
        LocalUser::Current().SaveUserData();
        return isFree;
    };
    EXPECT_TRUE(playAfterRestart(0));
    EXPECT_FALSE(playAfterRestart(0));
    const auto midnight = Clock::LocalNow() - Clock::LocalNow() % TicksPerDay + TicksPerDay;
    Clock::Shift(midnight - Clock::LocalNow() - TicksPerSecond);
    Play(3);
    EXPECT_EQ(Lottery::GetPrice(), 0) << "midnight came while the game ran";
    Lottery::StartPlay();
    Lottery::OnFinsh(true);
    EXPECT_FALSE(playAfterRestart(0)) << "that was today's";
    EXPECT_FALSE(playAfterRestart(-TicksPerDay)) << "and yesterday's has been played, too";
}

TEST_F(HatLotteryTest, StoppingAfterALossGivesHalf)
{
    Begin();
    const auto keep = [](std::vector<MergeReward> won) {
        Lottery::StartPlay();
        for (const MergeReward& reward : won)
            Lottery::OnGetRetryReward(reward);
        Lottery::ProcessHalfRewards();
    };
    const int coins = LocalUser::Current().coins, diamonds = LocalUser::Current().diamond;
    keep({ { .type = Coin, .count = 2 }, { .type = Diamond, .count = 1 }, { .type = Coin, .count = 1 } });
    EXPECT_EQ(Lottery::HalfRewards().size(), 2U);
    Lottery::OnFinsh(false);
    EXPECT_EQ(LocalUser::Current().coins, coins + 1) << "of a pile of three";
    EXPECT_EQ(LocalUser::Current().diamond, diamonds) << "of one single thing";
}

TEST_F(HatLotteryTest, AKilledGameNeitherTakesWhatWasWonNorUndoesALoss)
{
    Begin();
    Lottery::StartPlay();
    Lottery::OnGetRetryReward({ .type = Coin, .count = 100 });
    const int coins = LocalUser::Current().coins;
    Kill();
    EXPECT_TRUE(ReturnUntil([coins] { return LocalUser::Current().coins == coins + 100; }));
    GameRewardManager::Instance()->Finished();

    Lottery::StartPlay();
    Lottery::OnGetRetryReward({ .type = Coin, .count = 100 });
    while (Lottery::IsFinish() || Pick())
        if (Lottery::IsFinish())
            Lottery::StartPlay();
    Lottery::ProcessHalfRewards();
    const auto half = std::ranges::find(Lottery::HalfRewards(), Coin, &MergeReward::type);
    ASSERT_NE(half, Lottery::HalfRewards().end());
    const int lost = half->count;
    const auto all = std::ranges::find(Lottery::KeepRewards(), Coin, &MergeReward::type)->count;
    Kill();
    EXPECT_TRUE(ReturnUntil([&] { return LocalUser::Current().coins == coins + 100 + all - lost; }))
        << LocalUser::Current().coins << " " << all << " " << lost;
    Play(5);
    EXPECT_EQ(LocalUser::Current().coins, coins + 100 + all - lost) << "given once";
}

TEST_F(HatLotteryTest, TheEntryIsOfItsDay)
{
    Begin();
    const auto sleep = [](double hours) { Clock::Shift(static_cast<Ticks>(hours * 3600) * TicksPerSecond); };
    sleep(20);
    CurrentUI().Pop<UIHatLotteryEntry>(); // before anybody has noticed that the night is over
    Play(3);
    EXPECT_TRUE(IsShown("UIHatLotteryEntry"));
    EXPECT_TRUE(Lottery::PopedToday());
    sleep(24);
    Play(1);
    EXPECT_FALSE(IsShown("UIHatLotteryEntry")) << "there may be no hats today";
    EXPECT_FALSE(Lottery::PopedToday());
}

// A tap on a hat leads through all that follows.
TEST_F(HatLotteryTest, TheWindowPlaysToTheEnd)
{
    Begin();
    CurrentUI().Pop<UIHatLotteryEntry>();
    ASSERT_TRUE(PlayUntil(3, [] { return IsShown("UIHatLotteryEntry"); }));
    Click("FreeBtn");
    Play(1);
    const int rounds = HatLotterySettingData::Instance->MaxRound;
    for (int round = 1; round <= rounds; ++round) {
        ASSERT_EQ(Lottery::CurrentRound(), round);
        const bool isNewGroup = round % HatLotterySettingData::GroupRounds == 1;
        EXPECT_EQ(Scene::Find("ShowRewardBoard")->IsActive(), isNewGroup) << round;
        Scene::Find("Hat_1")->FindDeep("Hat")->Get<Button>()->Click();
        Play(4);
    }
    ASSERT_TRUE(Scene::Find("WinBtn")->IsActiveInHierarchy());
    Click("WinBtn");
    EXPECT_TRUE(PlayUntil(3, [] { return IsShown("UINewItem"); }));
    EXPECT_FALSE(Scene::Find("WinBtn")) << "the next play has a window of its own";
}

TEST_F(HatLotteryTest, WhoLeavesForTheShopFindsHisPlayAgain)
{
    Begin();
    const auto press = [this](std::string_view button) {
        CurrentUI().CurrentPop()->Transform()->FindDeep(button)->Get<Button>()->Click();
        Play(1);
    };
    CurrentUI().Pop<UIHatLotteryEntry>();
    Play(1);
    press("FreeBtn");
    LocalUser& user = LocalUser::Current();
    const int coins = user.coins;
    Lottery::OnGetRetryReward({ .type = Coin, .count = 100 });
    user.diamond = 0;
    press("RetryBtn");
    ASSERT_EQ(UIWindowManager::Instance()->GetCurrentPopPath(), "UIHatLottery");
    CurrentUI().Pop<UINoStar>(); // as a tap on the stars does there
    Play(1);
    press("PlayBtn");
    EXPECT_TRUE(IsShown("UIHatLottery"));
    EXPECT_FALSE(MergeLogic::Instance()->IsPlaying());
    EXPECT_EQ(Lottery::KeepRewards().size(), 1U);

    // Should it be left nevertheless, the next one begins anew.
    CurrentUI().ClosePop();
    CurrentUI().Pop<UIHatLotteryEntry>();
    Play(1);
    user.diamond = Lottery::GetPrice();
    press("DiamondBtn");
    EXPECT_TRUE(IsShown("UINewItem"));
    EXPECT_EQ(user.coins, coins + 100);
    CurrentUI().ClosePop();
    Play(1);
    EXPECT_TRUE(IsShown("UIHatLottery"));
    EXPECT_EQ(Lottery::CurrentRound(), 1);
    EXPECT_TRUE(Lottery::KeepRewards().empty());
}

// A new level can open the entry over the board, where no page of the home screen is seen.
TEST_F(HatLotteryTest, WhoLacksDiamondsComesToTheShop)
{
    Start();
    EnterBoard();
    GameBundleManager::OpenPackedBundles();
    LocalUser::Current().diamond = 0;
    Lottery::StartPlay();
    CurrentUI().Pop<UIHatLotteryEntry>();
    ASSERT_TRUE(PlayUntil(3, [] { return IsShown("UIHatLotteryEntry"); }));
    Click("DiamondBtn");
    EXPECT_TRUE(PlayUntil(3, [] { return IsShown("UIShop"); }));
}

TEST(HatLotterySettingDataTest, WithoutAnIntervalNoRoundIsLucky)
{
    EXPECT_FALSE(HatLotterySettingData {}.IsLuckyRound(5));
}
