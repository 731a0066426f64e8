#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/InfiniteRewardSettingData.h"
#include "economy/ItemValueManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/draw/Sprite.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "merging/GameDataText.h"
#include "merging/MergeDataManager.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "support/TestFolder.h"

#include <bit>
#include <gtest/gtest.h>
#include <map>
#include <set>

namespace {
// The items, orders and levels that the game comes with.
class PlayTablesTest : public testing::Test {
protected:
    TestFolder folder;
    HeadlessGame game { DefaultOptions().contentFolder, folder / "" };
    const MergeDataManager& items = *MergeDataManager::Instance();
    const MergeTask& orders = MergeTaskManager::Instance()->mergeTask;
};

// What a player owns who has earned nothing but so much experience: the best level of each producer.
std::map<int, int> ProducersWith(int exp)
{
    std::map<int, unsigned> units;
    for (const auto& item : MergeLogic::Instance()->userMergeData->mergeItems.Values())
        if (item && item->IsFree())
            units[item->groupId] += 1u << item->mergeLevel;
    const auto& levels = MergeLevelManager::Instance()->mergeLevel.levelConfigs;
    for (std::size_t i = 0; i < levels.size() && (exp -= levels[i].exp) >= 0; ++i)
        for (const MergeReward& reward : levels[i].rewards)
            if (reward.type == MergeReward::RewardType::MergeItem)
                units[reward.mergeId / 100] += reward.count << reward.mergeId % 100;
    std::map<int, int> best;
    for (const auto& [group, count] : units)
        best[group] = std::bit_width(count) - 1;
    return best;
}

// Stars bring some, too, once they are spent.
int ExpOf(const MergeTask& table, const MergeTask::TaskGroup& group, bool isStarSpent = false)
{
    int exp = 0;
    for (const MergeTask::TaskItem& order : table.taskItems)
        if (std::ranges::count(group.tasks, order.id) > 0) {
            for (const MergeReward& reward : order.rewards)
                if (reward.type == MergeReward::RewardType::Exp)
                    exp += reward.count;
                else if (reward.type == MergeReward::RewardType::Star && isStarSpent)
                    exp += reward.count * MergeBaseSettingData::Instance->StarToExp;
        }
    return exp;
}
}

TEST_F(PlayTablesTest, EveryItemHasItsNameAndAPictureThatFitsItsCell)
{
    constexpr float Cell = 140;
    for (const auto& [group, chain] : items.mergeData.groupConfig)
        for (int level = 0; level <= chain.maxLevel; ++level) {
            const Sprite* picture = GameBundleManager::GetSprite(items.GetItemIcon(group, level));
            ASSERT_TRUE(picture) << items.GetItemIcon(group, level);
            EXPECT_LE(std::max(picture->Size().x, picture->Size().y), Cell) << picture->Name();
            const std::string key = items.GetItemName(group, level);
            EXPECT_NE(LocalizationManager::GetLocalizationStr(key), key);
        }
}

// So no order waits for a better producer, which might come only with later orders, or for one that has been merged
// away.
TEST_F(PlayTablesTest, EndlessOrdersAskForWhatProducersGiveByThen)
{
    int exp = 0;
    for (const MergeTask::TaskChapter& chapter : orders.taskChapters)
        for (const MergeTask::TaskGroup& group : chapter.groups)
            exp += ExpOf(orders, group);
    std::map<int, int> owned = ProducersWith(exp);
    const auto& chains = *ChainSettingData::Instance;
    for (const ChainSettingData::ChainTree& tree : chains.chainTree) {
        // Later producers begin with the first that gives anything.
        const auto [producer, bestLevel]
            = *owned.try_emplace(tree.containerGroupId, chains.levelRewards.at(0).rewards.at(0).level).first;
        for (const int group : tree.infiniteGroup1) {
            const std::vector<int> sources = items.GetFromList(group, 0, true);
            for (int level = bestLevel; level <= items.GetGroupMaxLevel(producer); ++level)
                EXPECT_TRUE(std::ranges::count(sources, producer * 100 + level) > 0)
                    << items.GetItemIcon(group, 0) << " from " << items.GetItemIcon(producer, level);
        }
    }
}

// Even if he never collects what merging brings, and builds nothing before the fourth chapter.
TEST_F(PlayTablesTest, OrdersAskForWhatThePlayerCanMakeByThen)
{
    ASSERT_EQ(orders.taskChapters.size(), 4u);
    for (const MergeTask::TaskChapter& chapter : orders.taskChapters) {
        const bool hasBuilt = chapter.chapterId >= 4;
        int expBefore = 0;
        for (const MergeTask::TaskChapter& earlier : orders.taskChapters)
            for (const MergeTask::TaskGroup& group : earlier.groups)
                if (earlier.chapterId < chapter.chapterId)
                    expBefore += ExpOf(orders, group, hasBuilt);
        std::map<int, std::set<int>> needed; // groups that are done when one opens
        EXPECT_FALSE(chapter.groups.empty()) << chapter.chapterId;
        for (const MergeTask::TaskGroup& group : chapter.groups) {
            int earned = expBefore;
            for (const int before : group.preGroups) {
                needed[group.groupId].insert(before);
                needed[group.groupId].merge(std::set(needed[before]));
            }
            for (const int before : needed[group.groupId])
                earned += ExpOf(orders, chapter.groups[before - 1], hasBuilt);
            const std::map<int, int> producers = ProducersWith(earned);
            for (const int id : group.tasks) {
                const auto* order = MergeTaskManager::Instance()->GetTaskItem(id);
                ASSERT_TRUE(order);
                EXPECT_LE(order->rewards.size(), 2u) << id;
                for (const MergeTask::CollectItem& wanted : order->collects) {
                    const std::vector<int> sources
                        = items.GetFromList(wanted.mergeId / 100, wanted.mergeId % 100, true);
                    EXPECT_TRUE(std::ranges::any_of(sources,
                        [&producers](int source) {
                            const auto owned = producers.find(source / 100);
                            return owned != producers.end() && owned->second >= source % 100;
                        }))
                        << "order " << id << " wants " << items.GetItemIcon(wanted.mergeId);
                }
            }
        }
    }
}

// By kind of reward and place in a round: whoever has paid gets at least as much for nothing as others do.
TEST_F(PlayTablesTest, NobodyLosesFreePresentsByBuying)
{
    const auto& ladder = *InfiniteRewardSettingData::Instance;
    constexpr std::size_t Round = 3;
    ASSERT_EQ(ladder.purchaseConfigs.size(), 4u);
    for (std::size_t step = 0; step < ladder.configs.size(); ++step)
        for (const auto& round : ladder.purchaseConfigs) {
            if (step % Round == Round - 1)
                continue;
            const MergeReward& others = ladder.configs[step].rewards.at(0);
            const MergeReward& payers = round.config.at(step % Round).rewards.at(0);
            EXPECT_TRUE(others.IsSame(payers)) << step;
            EXPECT_GE(payers.count, others.count) << step;
        }
}

// What is at the top of its chain has no twin that could free it.
TEST_F(PlayTablesTest, EverythingOnTheStartBoardCanComeFree)
{
    const Json table = Json::parse(GameDataText("MergeAreaData"));
    for (const Json& item : table["mergeItems"]["values"])
        if (item.value("lockLevel", 0) > 0)
            EXPECT_LT(item["mergeLevel"], items.GetGroupMaxLevel(item["groupId"])) << item;
}

// The tables of item values change something only as the player gets on with a chain.
TEST(ItemValueTablesTest, BeginWithWhatItemsAreWorthWithoutThem)
{
    const std::string content = DefaultOptions().contentFolder;
    const TestFolder folder;
    const auto values = [&](const char* save, const std::string& settings) {
        const HeadlessGame game(content, folder / save, settings);
        EXPECT_EQ(ItemValueManager::UseNewConfig(), !settings.empty());
        const auto& items = *MergeDataManager::Instance();
        std::map<int, std::pair<int, int>> found;
        for (const auto& [group, chain] : items.mergeData.groupConfig)
            for (int id = group * 100; id <= group * 100 + chain.maxLevel; ++id)
                found[id] = { items.GetItemTaskValue(id), items.GetItemSellValue(id) };
        return found;
    };
    EXPECT_EQ(
        values("without", ""), values("with", content + "/../content_server/settings/item_values.json"));
}
