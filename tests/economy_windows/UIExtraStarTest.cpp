#include "economy_windows/UIExtraStar.h"

#include "board/MergeTaskManager.h"
#include "economy/ExtraStarManager.h"
#include "engine/text/Text.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
constexpr int OpenLevel = 10;

class UIExtraStarTest : public GameTest {
protected:
    // On a day of March 2026; the 1st is a Sunday.
    void StartOn(int day, int hour)
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = day, .hour = hour }.ToTicks());
        Start();
        EnterBoard();
        LocalUser::Current().mergeLevel = OpenLevel;
    }
    // What an order pays that promises three stars.
    static int StarsForOrder()
    {
        const int before = LocalUser::Current().star;
        const auto order = std::make_shared<MergeTask::TaskItem>();
        order->type = MergeTask::TaskType::Main;
        order->rewards = { MergeReward { .type = MergeReward::RewardType::Star, .count = 3 } };
        order->collects = { { 400, 1 } };
        MergeTaskManager::Instance()->currentTasks.push_back(order);
        MergeLogic::Instance()->SetMergeItem(MergeLogic::Instance()->GetEmptyAreaPos(), 4, 0);
        MergeLogic::Instance()->FinishTaskNoAnim(order);
        return LocalUser::Current().star - before;
    }
};
}

TEST_F(UIExtraStarTest, OnWednesdaysOrdersPayOneMoreStar)
{
    StartOn(4, 18);
    EXPECT_EQ(StarsForOrder(), 4);
    EXPECT_EQ(ExtraStarManager::GetTimeStr().substr(0, 3), "05:");
    LocalUser::Current().mergeLevel = OpenLevel - 1;
    EXPECT_EQ(StarsForOrder(), 3);

    LocalUser::Current().mergeLevel = OpenLevel;
    Clock::Shift(6 * 3600 * TicksPerSecond);
    EXPECT_EQ(StarsForOrder(), 3);
    EXPECT_EQ(ExtraStarManager::GetTimeStr(), "00:00:00");
    Clock::Shift(-7 * TicksPerDay); // somebody sets the phone's clock back
    EXPECT_EQ(ExtraStarManager::GetTimeStr(), "00:00:00");
}

TEST_F(UIExtraStarTest, TheWindowTellsAndLeadsToTheBoard)
{
    StartOn(4, 12);
    MergeLogic::Instance()->HideMergeArea(true);
    Play(2);
    const Node* window = CurrentUI().Pop<UIExtraStar>().Transform();
    Play(1);
    EXPECT_EQ(window->FindDeep("Count")->Get<Text>()->Value(), "+1");
    EXPECT_TRUE(window->FindDeep("Tip_1")->FindDeep("Green")->IsActive());
    EXPECT_FALSE(window->FindDeep("BpBtn")->IsActive()); // there is no pass to buy
    window->FindDeep("PlayBtn")->Get<Button>()->Click();
    EXPECT_TRUE(PlayUntil(5, [] { return MergeLogic::Instance()->IsPlaying(); }));
    EXPECT_FALSE(IsShown("UIExtraStar"));
}

TEST_F(UIExtraStarTest, AnOpenWindowKnowsWhenWednesdayIsOver)
{
    StartOn(4, 23);
    MergeLogic::Instance()->HideMergeArea(true);
    Play(2);
    const Node* window = CurrentUI().Pop<UIExtraStar>().Transform();
    Play(1);
    const Node* bonus = window->FindDeep("Tip_1")->FindDeep("Green");
    EXPECT_TRUE(bonus->IsActive());
    Application::SetPaused(true);
    engine->SkipFrame(3600);
    Application::SetPaused(false);
    Play(1.1);
    EXPECT_FALSE(bonus->IsActive());
    EXPECT_FALSE(window->FindDeep("Extra")->IsActive());
}
