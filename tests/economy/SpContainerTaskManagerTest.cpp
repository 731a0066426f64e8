#include "economy/SpContainerTaskManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/GameRewardManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "support/TestFolder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using TaskType = MergeTask::TaskType;

namespace {
// The game's own event, for a player who has done the chapters.
class SpContainerTaskManagerTest : public testing::Test {
protected:
    SpContainerTaskManagerTest()
    {
        auto& book = MergeLogic::Instance()->userMergeData->mergedInfos;
        for (const int producer : MergeDataManager::Instance()->mergeData.baseContainers)
            for (int level = 0; level < 4; ++level)
                book[producer * 100 + level] = 2;
        LocalUser::Current().SetFinishMainChapter(true);
        MergeTaskManager::Instance()->StartEndlessTasks();
    }
    static SpContainerTaskManager& Event() { return *SpContainerTaskManager::Instance(); }
    static TaskItemPtr Find(TaskType type)
    {
        const auto& orders = MergeTaskManager::Instance()->currentTasks;
        const auto found = std::ranges::find(orders, type, [](const auto& order) { return order->type; });
        return found == orders.end() ? nullptr : *found;
    }
    static bool Finish(TaskType type)
    {
        const TaskItemPtr order = Find(type);
        if (order)
            MergeTaskManager::Instance()->FinishTask(order);
        return order != nullptr;
    }
    // Until its first order is there.
    static void Open()
    {
        while (!Event().HasTask() && Finish(TaskType::Infinite)) { }
    }
    // With what a test has done to the orders.
    void Restart()
    {
        DB::SetString(SpContainerTaskManager::KEY_DATA, RecordText(Event().taskData));
        DB::SetString(
            NewInfiniteTaskManager::KEY_DATA, RecordText(NewInfiniteTaskManager::Instance()->taskData));
        game.SaveAndRestart();
    }
    static int CountRewards(int mergeId)
    {
        return static_cast<int>(std::ranges::count(
            MergeLogic::Instance()->GetRewardItems(), mergeId, &UserMergeData::RewardItem::mergeId));
    }

    TestFolder folder;
    HeadlessGame game { DefaultOptions().contentFolder, folder / "" };
    const SpContainerSettingData::SpContainerConfig& config
        = *SpContainerSettingData::Get(SpContainer::Pinata);
};
}

TEST_F(SpContainerTaskManagerTest, BeginsAfterSomeEndlessOrdersWithAProducer)
{
    for (int i = 0; i < config.preOpenTaskCount; ++i) {
        EXPECT_FALSE(Event().IsPlaying());
        ASSERT_TRUE(Finish(TaskType::Infinite));
    }
    EXPECT_TRUE(Event().IsPlaying());
    Open();
    EXPECT_EQ(CountRewards(config.magicWandId), 1);
    game.SaveAndRestart();
    EXPECT_TRUE(Event().IsPlaying());
    EXPECT_TRUE(Find(TaskType::SpContainer));
    EXPECT_EQ(CountRewards(config.magicWandId), 1);
}

// Older versions let the player sell the stick. One that was used has become a fish.
TEST_F(SpContainerTaskManagerTest, GivesItsProducerAgainOnlyWhenItIsLost)
{
    Open();
    auto& board = *MergeLogic::Instance();
    EXPECT_FALSE(board.CanRemove(*BoardItem::Of(config.magicWandId)));
    board.GetRewardItems().clear();
    for (int i = 0; i < 2; ++i) {
        game.SaveAndRestart();
        EXPECT_EQ(CountRewards(config.magicWandId), 1);
    }
    MergeLogic::Instance()->GetRewardItems() = { { config.containerGroup * 100, {} } };
    game.SaveAndRestart();
    EXPECT_EQ(CountRewards(config.magicWandId), 0);
}

// The save has been played with a content that has more.
TEST_F(SpContainerTaskManagerTest, NothingUnknownHoldsUpTheOrdersNorTheEnd)
{
    constexpr int Unknown = 99900;
    Open();
    Event().taskData.taskItem[0].collects = { { Unknown, 1 } };
    for (auto& pending : NewInfiniteTaskManager::Instance()->taskData.taskItems)
        pending.item.collects.push_back({ Unknown, 1 });
    Restart();
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
        EXPECT_TRUE(MergeTaskManager::CanBeServed(*order)) << order->id;
    EXPECT_TRUE(Find(TaskType::SpContainer));

    Event().taskData.gotReward = { 0, 1, 2 };
    Restart();
    EXPECT_FALSE(Event().IsPlaying());
    EXPECT_FALSE(Find(TaskType::SpContainer));
    EXPECT_TRUE(Find(TaskType::Infinite));
}

TEST_F(SpContainerTaskManagerTest, WhatItsOrderBringsOutlivesARestart)
{
    Open();
    while (Finish(TaskType::Infinite)) { }
    ASSERT_TRUE(Finish(TaskType::SpContainer));
    ASSERT_TRUE(Find(TaskType::Infinite));
    game.SaveAndRestart();
    EXPECT_TRUE(Find(TaskType::Infinite));
}

TEST_F(SpContainerTaskManagerTest, ItsOwnOrdersLeadToAllPresentsAndItNeverComesAgain)
{
    Open();
    const int fish = config.containerGroup * 100 + 2;
    MergeLogic::Instance()->AddRewardItem(MergeReward::Item(fish), false, "Test");
    int served = 0;
    std::vector<int> paidAt;
    for (std::size_t paid = 0; Event().taskData.currentSpContainer != SpContainer::None && served < 100;) {
        if (Finish(TaskType::Infinite)) // bumps nothing
            continue;
        ASSERT_TRUE(Finish(TaskType::SpContainer));
        ++served;
        if (Event().taskData.gotReward.size() > paid) {
            ++paid;
            paidAt.push_back(served);
            GameRewardManager::Instance()->Finished();
        }
        if (served == 7)
            game.SaveAndRestart();
    }
    EXPECT_THAT(paidAt,
        ElementsAre(
            config.targets[0].finishCount, config.targets[1].finishCount, config.targets[2].finishCount));
    EXPECT_EQ(CountRewards(fish), 0);
    game.SaveAndRestart();
    for (int i = 0; i < 50; ++i)
        Finish(TaskType::Infinite);
    EXPECT_FALSE(Event().IsPlaying());
}

// Should a later edition of its settings need more orders than the table has.
TEST_F(SpContainerTaskManagerTest, MakesUpOrdersOnceTheTableHasNoMore)
{
    Open();
    Event().taskData.finishedTaskCount = 500;
    Event().taskData.gotReward = { 0, 1 };
    SpContainerSettingData::Instance->configs[0].targets[2].finishCount = 1000;
    ASSERT_TRUE(Finish(TaskType::SpContainer));
    Open();
    const TaskItemPtr order = Find(TaskType::SpContainer);
    ASSERT_TRUE(order);
    EXPECT_GT(order->id, SpContainerTaskManager::FirstTaskId);
    EXPECT_EQ(order->collects[0].mergeId / 100, config.taskTargetGroup[0]);
}
