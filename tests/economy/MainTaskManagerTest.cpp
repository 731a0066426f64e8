#include "economy/MainTaskManager.h"

#include "economy/EconomyTest.h"
#include "economy/NewInfiniteTaskManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
class MainTaskManagerTest : public EconomyTest {
protected:
    MainTaskManagerTest()
    {
        for (int id = 1; id <= 6; ++id)
            table.taskItems.push_back({ .id = id, .collects = { { 401, 1 } } });
        table.taskChapters = {
            { 1, { { 1, {}, { 1, 2 } }, { 2, {}, { 3 } }, { 3, { 1, 2 }, { 4 } } } },
            { 2, { { 1, {}, { 5 } }, { 2, { 1 }, { 6 } } } },
        };
        Merged(3, 2);
        Launch();
    }
    void Finish(std::initializer_list<int> ids)
    {
        for (const int id : ids) {
            const auto order
                = std::ranges::find(orders->currentTasks, id, [](const auto& o) { return o->id; });
            ASSERT_NE(order, orders->currentTasks.end()) << id;
            orders->FinishTask(*order);
        }
    }
};
}

TEST_F(MainTaskManagerTest, GroupsAndChaptersFollowEachOther)
{
    EXPECT_THAT(OrderIds(), ElementsAre(1, 2, 3));
    EXPECT_FALSE(DB::HasKey("CurrentTasks"));
    Finish({ 2, 1 });
    EXPECT_THAT(OrderIds(), ElementsAre(3));
    EXPECT_EQ(orders->GetCurrentGroupId(), 2);
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(3));
    Finish({ 3 });
    EXPECT_THAT(OrderIds(), ElementsAre(4));
    Finish({ 4 });
    EXPECT_THAT(OrderIds(), ElementsAre(5));
    EXPECT_EQ(orders->GetCurrentChapterId(), 2);
    EXPECT_EQ(orders->GetCurrentGroupId(), 1);
}

TEST_F(MainTaskManagerTest, EndlessOrdersFollowTheLastChapter)
{
    Finish({ 1, 2, 3, 4 });
    const std::string inChapter2 = DB::GetString("CurrentTasks");
    Finish({ 5, 6 });
    EXPECT_TRUE(user.FinishMainChapter());
    EXPECT_FALSE(DB::HasKey("CurrentTasks"));
    EXPECT_EQ(orders->GetCurrentChapterId(), 99);
    EXPECT_THAT(OrderIds(), ElementsAre(10001, 10002));
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(10001, 10002));

    // A save from the cloud that is not as far.
    DB::SetString("CurrentTasks", inChapter2);
    user.SetFinishMainChapter(false);
    orders->Reload();
    EXPECT_EQ(NewInfiniteTaskManager::Instance(), nullptr);
    EXPECT_THAT(OrderIds(), ElementsAre(5));
    Finish({ 5, 6 });
    EXPECT_NE(NewInfiniteTaskManager::Instance(), nullptr);
}

TEST_F(MainTaskManagerTest, NewerTablesLeaveNobodyStuck)
{
    Finish({ 1, 3 });
    std::erase_if(table.taskItems, [](const auto& order) { return order.id == 2; });
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(4));
    Finish({ 4 });

    table.taskChapters.pop_back();
    Launch();
    EXPECT_TRUE(user.FinishMainChapter());
    EXPECT_FALSE(orders->currentTasks.empty());
}

// A home may be taken to a phone with older content, and be played there for a while.
TEST_F(MainTaskManagerTest, TheStoryWaitsForContentThatHasIt)
{
    const MergeTask newest = table;
    const auto playWith = [&](const MergeTask& older) {
        const std::vector<int> open = OrderIds();
        table = older;
        DB::LockWrite(); // while the home is taken in
        Launch();
        DB::UnlockWrite();
        for (int start = 0; start < 2; ++start) {
            EXPECT_EQ(orders->GetCurrentChapterId(), 99);
            Finish({ OrderIds().front() });
            user.LoadUserDatas();
            Launch();
        }
        table = newest;
        Launch();
        EXPECT_EQ(OrderIds(), open);
    };
    MergeTask withoutOrder = newest, withoutOrder2 = newest, withoutChapter = newest;
    std::erase_if(withoutOrder2.taskItems, [](const auto& order) { return order.id == 2; });
    withoutOrder2.taskChapters.pop_back();
    withoutOrder.taskItems.pop_back();
    withoutChapter.taskChapters.pop_back();
    MergeTask withoutGroup = withoutChapter;
    std::erase_if(withoutGroup.taskChapters[0].groups, [](const auto& group) { return group.groupId == 2; });

    Finish({ 1 });
    playWith(withoutOrder2);
    playWith(withoutGroup);
    Finish({ 3 });
    playWith(withoutGroup);
    Finish({ 2, 4 });
    playWith(withoutChapter);
    Finish({ 5 });
    playWith(withoutOrder);
}
