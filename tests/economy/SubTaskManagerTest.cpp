#include "economy/SubTaskManager.h"

#include "economy/EconomyTest.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
class SubTaskManagerTest : public EconomyTest {
protected:
    SubTaskManagerTest()
    {
        user.SetFinishMainChapter(true);
        endless.ConfigItems[0].levelConfig = {}; // no other orders
        settings.chainTree[0].subTaskId = { 403, 505 };
        settings.chainTree[0].forceSubTaskId = { 402, 405, 6001 };
        SubTaskSettingData::Instance->firstReward = MergeReward::Item(2000);
        Start();
    }
    void Start()
    {
        Launch();
        SubTaskManager::Instance()->InitRunningData(false);
    }
    std::vector<int> Wanted() const
    {
        std::vector<int> wanted;
        for (const TaskItemPtr& order : orders->currentTasks)
            for (const auto& collect : order->collects)
                wanted.push_back(collect.mergeId);
        return wanted;
    }
    void Pass(double minutes)
    {
        Wait(minutes * 60);
        countDowns.Update();
    }
};
}

TEST_F(SubTaskManagerTest, BuysWhatThePlayerHasToSpare)
{
    EXPECT_TRUE(Wanted().empty());
    Merged(4, 2);
    for (const int mergeId : { 404, 401, 401, 2000, 303, 502 })
        Put(board->GetEmptyAreaPos(), mergeId);
    Start();
    EXPECT_THAT(Wanted(), ElementsAre(401, 502, 402)); // the last one has been made before
    Start();
    EXPECT_THAT(Wanted(), ElementsAre(401, 502, 402));
    EXPECT_EQ(orders->currentTasks[0]->rewards[0].mergeId, 2000);

    Put(board->GetEmptyAreaPos(), 402);
    board->FinishTask(orders->currentTasks[0]);
    EXPECT_TRUE(Wanted().empty());
    EXPECT_EQ(board->GetRewardItemCount(), 1);
    Pass(29);
    EXPECT_TRUE(Wanted().empty());
    Pass(2);
    EXPECT_THAT(Wanted(), ElementsAre(401, 402)); // 402 of the forced ones
    EXPECT_EQ(orders->currentTasks[0]->rewards[0].count, 8); // ceil(1.3 × (2 + 4))
}

TEST_F(SubTaskManagerTest, ASkippedOrderIsGone)
{
    Put({ 0, 0 }, 401);
    Start();
    SubTaskManager::Instance()->SkipTask();
    EXPECT_TRUE(orders->currentTasks.empty());
    Start(); // the cool-down outlives the program
    EXPECT_TRUE(orders->currentTasks.empty());
    Pass(31);
    EXPECT_THAT(Wanted(), ElementsAre(401));

    items->mergeData.groupConfig[4].maxLevel = 0; // newer tables
    board->RemoveAreaItem({ 0, 0 });
    Start();
    EXPECT_TRUE(Wanted().empty());
}

TEST_F(SubTaskManagerTest, EachDayHasOnePresentWhateverTheClockSays)
{
    const auto bringsPresent = [this](int daysLater) {
        Clock::Shift(daysLater * TicksPerDay);
        countDowns.Update(); // sees that the clock has jumped
        Pass(31);
        Put(board->GetEmptyAreaPos(), 401);
        Start();
        const TaskItemPtr order = orders->currentTasks.at(0);
        const bool isPresent = order->rewards[0].mergeId == 2000;
        board->FinishTask(order);
        return isPresent;
    };
    Clock::Shift(TicksPerDay / 2); // it was late in the evening
    EXPECT_TRUE(bringsPresent(0));
    EXPECT_FALSE(bringsPresent(0));
    EXPECT_TRUE(bringsPresent(1));
    EXPECT_FALSE(bringsPresent(-1)) << "flown west";
    EXPECT_FALSE(bringsPresent(1));
    EXPECT_TRUE(bringsPresent(1));
}
