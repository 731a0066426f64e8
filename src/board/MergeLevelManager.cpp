#include "board/MergeLevelManager.h"

#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/NewChainManager.h"
#include "engine/core/JsonRecords.h"
#include "framework/GameDebug.h"
#include "merging/GameDataText.h"
#include "merging/GameRandom.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/ABTestManager.h"
#include "shell/LocalUser.h"

#include <algorithm>

namespace {
using Contents = std::vector<MergeData::ProductItem>;

constexpr int HardestLevel = 100; // later levels take as much experience as this one
constexpr int ExpPerLevel = 30; // that each level after the table takes more than the one before

void AddItems(Contents& contents, int mergeId, int count)
{
    contents.insert(contents.end(), std::max(count, 0), { mergeId, 1 });
}

// The producers that a chain gets for its n-th level of being upgraded.
void AddRow(Contents& contents, int group, int row)
{
    const auto& rows = ChainSettingData::Instance->levelRewards;
    if (row < 0 || row >= static_cast<int>(rows.size()))
        return;
    for (const ChainSettingData::ContainerCount& reward : rows[row].rewards)
        AddItems(contents, MergeDataManager::GetMergeId(group, reward.level), reward.count);
}

// Items of a chain, counted in items of level 0.
int UnitsIn(const std::vector<int>& mergeIds, int group)
{
    int units = 0;
    for (const int mergeId : mergeIds)
        if (ItemGroup::Of(mergeId) == group)
            units += 1 << ItemGroup::LevelOf(mergeId);
    return units;
}

int UnitsOwned(UserMergeData& board, int group)
{
    int units = 0;
    for (const UserMergeData::RewardItem& reward : board.rewardItems)
        units += UnitsIn({ reward.mergeId }, group) + UnitsIn(reward.products, group);
    for (const auto* cells : { &board.mergeItems, &board.bagItems })
        for (const UserMergeData::MergeItemPtr& item : cells->Values())
            if (item)
                units += UnitsIn({ item->Id() }, group) + UnitsIn(item->products, group);
    if (const auto* basket = board.GetContainerBag(group))
        for (const UserMergeData::MergeItemPtr& item : basket->mergeItemList)
            units += 1 << item->mergeLevel;
    return units;
}
}

MergeLevelManager::MergeLevelManager()
    : SingleInstance(RefuseSecond { "重复的单例：MergeLevelManager" })
{
    LoadData(-1);
}

MergeLevelManager::MergeLevelManager(MergeLevel table, int index)
    : SingleInstance(RefuseSecond { "重复的单例：MergeLevelManager" })
    , mergeLevel(std::move(table))
    , configIndex(index)
{
}

void MergeLevelManager::LoadData(int index)
{
    const bool isTested = index == -1 && ABTestManager::IsABTesting<ABTest_LevelConfig>();
    if (isTested)
        configIndex = ABTestManager::GetABTestGroup<ABTest_LevelConfig>() != 0 ? 1 : 0;
    else
        configIndex = std::max(index, 0);
    mergeLevel = RecordFrom<MergeLevel>(GameDataText(
        configIndex != 0 ? "MergeLevel_1" : "MergeLevel", "没有找到等级配置数据，请在编辑器配置等级数据！"));
}

int MergeLevelManager::GetLevelExp(int level) const
{
    const auto& levels = mergeLevel.levelConfigs;
    const int count = static_cast<int>(levels.size());
    if (level <= count)
        return level >= 1 ? levels[level - 1].exp : 0;
    if (configIndex == 1)
        if (const auto* test = ABTestManager::GetConfig<ABTest_LevelConfig>())
            if (const int i = level - count - 1; i < static_cast<int>(test->levelExps.size()))
                return test->levelExps[i];
    const int lastExp = levels.empty() ? 0 : levels.back().exp;
    return lastExp + (std::min(level, HardestLevel) - count) * ExpPerLevel;
}

const MergeReward& MergeLevelManager::GetLevelReward(int levelIndex, int rewardIndex) const
{
    return mergeLevel.levelConfigs.at(levelIndex).rewards.at(rewardIndex);
}

std::vector<MergeReward> MergeLevelManager::GetLevelReward(int level, bool onlyConfig) const
{
    const auto& levels = mergeLevel.levelConfigs;
    const int count = static_cast<int>(levels.size());
    if (level >= 1 && level < (onlyConfig ? count + 1 : count))
        return levels[level - 1].rewards;
    if (onlyConfig || levels.empty())
        return {};
    std::vector<MergeReward> rewards;
    std::ranges::copy_if(levels.back().rewards, std::back_inserter(rewards),
        [](const MergeReward& reward) { return reward.type != MergeReward::RewardType::MergeItem; });
    rewards.push_back(LevelGift(level));
    return rewards;
}

MergeReward MergeLevelManager::LevelGift(int level) const
{
    MergeReward gift = MergeReward::Item(MergeDataManager::GetMergeId(ItemGroup::LevelGift, 0));
    if (const auto* config = MergeDataManager::Instance()->GetGiftConfig(ItemGroup::LevelGift, 0))
        gift.products = config->products;
    if (ChainSettingData::Instance->isNewRule)
        AddChainItems(level, gift.products);
    else
        AddOldChainItems(gift.products);
    GameRandom::Shuffle(gift.products);
    return gift;
}

void MergeLevelManager::AddChainItems(int level, Contents& contents) const
{
    const auto& settings = *ChainSettingData::Instance;
    bool hasChain = false;
    if (const auto* chains = NewChainManager::Instance())
        for (const NewChainManager::UserChain& chain : chains->userData.userChains) {
            const auto* tree = settings.GetTree(chain.groupId);
            if (!tree)
                continue;
            const int opened = tree->startDisuseLevel;
            if (chain.state == NewChainManager::UserChainState::Upgrade) {
                hasChain = true;
                AddRow(contents, chain.groupId, LocalUser::Current().mergeLevel - opened + 1);
            }
            // A chain that starts late catches up with all up to the level that is completed now.
            if (chain.startLevel == level && level > 0 && opened > 0 && opened <= level) {
                hasChain = true;
                for (int row = 0; row <= level - opened; ++row)
                    AddRow(contents, chain.groupId, row);
            }
        }
    if (!hasChain)
        for (const MergeReward& reward : settings.extraRewards)
            AddItems(contents, reward.mergeId, reward.count);
}

// Every chain gets a few of its first producer. One that is retiring gets what its top level still lacks,
// spread over the levels that are left for it.
void MergeLevelManager::AddOldChainItems(Contents& contents) const
{
    constexpr int ItemsPerChain = 4;
    const auto* chains = ChainManager::Instance();
    if (!chains)
        return;
    const bool isRetiring = chains->GetCurrentState() != ChainManager::DisuseState::None;
    const int retiring = isRetiring ? chains->GetCurrentDisuseGroup() : -1;
    if (isRetiring) {
        const int owned = UnitsOwned(*MergeLogic::Instance()->userMergeData, retiring);
        const int missing = chains->GetNeedCount(retiring) - owned;
        const int levelsLeft = chains->GetFinishLevel() - LocalUser::Current().mergeLevel;
        int release = std::max(missing, 0);
        if (levelsLeft >= 1)
            release /= (1 << std::min(levelsLeft, 30)) - 1;
        GameDebug::Log("ChainManager", "场上{}个", owned);
        GameDebug::Log("ChainManager", "需要{}个", missing);
        GameDebug::Log("ChainManager", "放出{}个", release);
        for (int level = 30; level >= 0; --level)
            if (release & 1 << level)
                AddItems(contents, MergeDataManager::GetMergeId(retiring, level), 1);
    }
    for (const int group : chains->GetCurrentChains())
        if (group != retiring)
            AddItems(contents, MergeDataManager::GetMergeId(group, 0), ItemsPerChain);
}
