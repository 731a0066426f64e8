#include "economy/NewInfiniteTaskManager.h"

#include "economy/EconomyTest.h"
#include "economy/ItemValueManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
class NewInfiniteTaskManagerTest : public EconomyTest {
protected:
    NewInfiniteTaskManagerTest()
    {
        Merged(3, 2);
        user.SetFinishMainChapter(true);
    }
    void LaunchAnew()
    {
        DB::DeleteKey(NewInfiniteTaskManager::KEY_DATA);
        Launch();
    }
    std::vector<std::vector<int>> Wanted() const
    {
        std::vector<std::vector<int>> wanted;
        for (const TaskItemPtr& order : orders->currentTasks) {
            wanted.emplace_back();
            for (const auto& collect : order->collects)
                wanted.back().push_back(collect.mergeId);
        }
        return wanted;
    }
};
}

// Steps 2 and 1 lie between 8 and 16, and 4 and 8. An item of level n is worth 2^n.
TEST_F(NewInfiniteTaskManagerTest, AsksForWhatThePlayerHasMostOf)
{
    Put({ 0, 0 }, 503);
    Put({ 0, 1 }, 502, 0, true);
    LaunchAnew();
    EXPECT_THAT(Wanted(), ElementsAre(ElementsAre(504), ElementsAre(403)));
    EXPECT_EQ(orders->currentTasks[0]->rewards[0].count, 1); // stars
    EXPECT_EQ(orders->currentTasks[0]->rewards[1].count, 2); // race points
}

TEST_F(NewInfiniteTaskManagerTest, AFullBoardIsAskedForSomethingCheap)
{
    Put({ 0, 0 }, 501);
    Put({ 0, 1 }, 400);
    for (int i = 2; i < 50; ++i)
        Put(BoardCells[i], 6000);
    LaunchAnew(); // 13 empty cells
    EXPECT_THAT(Wanted()[0], ElementsAre(504));
    Put(BoardCells[50], 6000);
    LaunchAnew();
    EXPECT_THAT(Wanted()[0], ElementsAre(504, 400));
}

TEST_F(NewInfiniteTaskManagerTest, OrdersRiseWithTheirNumber)
{
    endless.taskRiseConfig = { 5, 9 };
    EXPECT_EQ(endless.GetValueBand(1, 5).high, 8);
    EXPECT_EQ(endless.GetValueBand(1, 6).high, 16);
    EXPECT_EQ(endless.GetValueBand(3, 6).low, 32);
    LaunchAnew();
    auto& data = NewInfiniteTaskManager::Instance()->taskData;
    data.currentId = 9999;
    EXPECT_EQ(data.GetCurrentId(), 1);
}

TEST_F(NewInfiniteTaskManagerTest, ANewBatchComesWhenAllAreDone)
{
    settings.chainTree[0].taskItemLater = { { .id = 1, .collects = { { 400, 1 } } } };
    LaunchAnew();
    EXPECT_THAT(OrderIds(), ElementsAre(10001, 10002, 10003));
    EXPECT_THAT(Wanted()[2], ElementsAre(400));
    orders->FinishTask(orders->currentTasks[1]);
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(10001, 10003));
    orders->FinishTask(orders->currentTasks[0]);
    orders->FinishTask(orders->currentTasks[0]);
    EXPECT_THAT(OrderIds(), ElementsAre(10004, 10005));
}

TEST_F(NewInfiniteTaskManagerTest, GoesOnOnceThereIsAProducer)
{
    board->userMergeData->mergedInfos.Clear();
    LaunchAnew();
    EXPECT_TRUE(orders->currentTasks.empty());
    Merged(3, 0);
    Put({ 0, 0 }, 400);
    EXPECT_EQ(orders->currentTasks.size(), 2);
}

TEST_F(NewInfiniteTaskManagerTest, GreetsANewChain)
{
    settings.chainTree.push_back({ .containerGroupId = 63,
        .startDisuseLevel = 11,
        .taskItem = { { .id = 1, .collects = { { 500, 1 } } }, { .id = 2, .collects = { { 400, 1 } } } } });
    LaunchAnew();
    const auto before = OrderIds();
    LevelUp();
    const auto& pending = NewInfiniteTaskManager::Instance()->taskData.taskItems;
    EXPECT_EQ(pending[0].item.collects[0].mergeId, 400);
    EXPECT_EQ(pending[1].item.collects[0].mergeId, 500);
    EXPECT_EQ(OrderIds().size(), before.size() + 2);
}

TEST_F(NewInfiniteTaskManagerTest, BuysWhatThePlayerPilesUp)
{
    ItemValueManager values;
    LaunchAnew();
    ModuleSwitch::Instance->NewValueConfig.cloudKey = "Values";
    ModuleSwitch::Instance->NewValueConfig.state = true;
    values.coverTaskConfigs[6001] = 3;
    for (const int y : { 0, 1 })
        Put({ 0, y }, 6001);
    const std::size_t before = orders->currentTasks.size();
    Put({ 0, 2 }, 6001);
    Put({ 0, 3 }, 6001);
    ASSERT_EQ(orders->currentTasks.size(), before + 1);
    EXPECT_THAT(Wanted().back(), ElementsAre(6001, 6001, 6001));
}
