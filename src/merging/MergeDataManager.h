#pragma once

#include "framework/SingleInstance.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBagConfig.h"
#include "merging/MergeData.h"

#include <utility>

// What the game knows of its items: looks them up and rolls their contents.
// Look-ups of what does not exist answer null, an empty text or 0.
class MergeDataManager : public SingleInstance<MergeDataManager> {
public:
    // Reads the tables "MergeData" and "MergeBagConfig" of the game data.
    MergeDataManager();
    // With tables of one's own, for tests and tools.
    MergeDataManager(MergeData data, MergeBagConfig bag);

    MergeData mergeData;
    MergeBagConfig bagConfig;

    // Groups by what any of their levels does; a group may be of several kinds.
    std::vector<int> normalGroups, containerGroups, collectGroups, giftGroups, specialGroups;

    // Ids and chains.
    static int GetMergeId(int group, int level) { return group * 100 + level; }
    static int GetMergeGroupId(int mergeId) { return ItemGroup::Of(mergeId); }
    static std::pair<int, int> ParseMergeId(int mergeId) // group, level
    {
        return { ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId) };
    }
    const MergeData::MergeGroup* GetMergeGroup(int group) const { return mergeData.groupConfig.Find(group); }
    int GetGroupMaxLevel(int group) const;
    bool IsAvailableItem(int mergeId) const
    {
        return IsAvailableItem(ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
    }
    bool IsAvailableItem(int group, int level) const;
    std::string GetItemIcon(int mergeId) const
    {
        return GetItemIcon(ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
    }
    std::string GetItemIcon(int group, int level) const;
    std::string GetItemName(int group, int level) const; // language key and level
    std::string GetItemNickName(int group) const; // language key
    const std::vector<int>& GetNormalGroups() const { return normalGroups; }
    const std::vector<int>& GetContainerGroups() const { return containerGroups; }
    const std::vector<int>& GetCollectGroups() const { return collectGroups; }
    const std::vector<int>& GetSpecialGroups() const { return specialGroups; }
    // All of them, or without skipNoPoke only those that the item book lists.
    std::vector<int> GetGiftGroups(bool skipNoPoke) const;
    bool IsContainerItem(int group) const;

    // What an item does.
    const MergeData::ContainerItem* GetContainerConfig(int group, int level) const;
    const MergeData::GiftItem* GetGiftConfig(int group, int level) const;
    const MergeData::CollectItem* GetCollectConfig(int group, int level) const;
    const MergeData::SpecialItem* GetSpecialConfig(int group, int level) const;

    // Locks.
    const MergeBagConfig::LockItem* GetBagLockItem(Position cell) const;
    std::string GetBagLockIcon(const MergeBagConfig::LockItem& lock) const;

    // Values and prices.
    int GetItemNewValue(int mergeId) const; // -1 without an entry
    int GetItemTaskValue(int mergeId) const; // what an order for it is worth
    int GetItemSellValue(int mergeId) const;
    int GetSellPrice(int group, int level) const { return GetItemSellValue(GetMergeId(group, level)); }
    // The group's last item worth no more than the target (-1 when there is none), or with `beyond` the first
    // one worth more. Its top level when all are worth less.
    int GetNearTaskValueItem(int group, int targetValue, bool beyond) const;

    // Items that give this one or a lower level of its chain: producers, and unless `skipGift` gifts.
    std::vector<int> GetFromList(int group, int level, bool skipGift) const;
    // The producer groups that give anything of the group.
    std::vector<int> GetFromGroupList(int group) const;

    // Rolls `count` items of a producer: each in its share, the rest by chance.
    std::vector<int> GetContainerProducts(const MergeData::ContainerItem& config, int count) const;
    std::vector<int> GetMergeRewardProducts(
        const std::vector<MergeData::ProductItem>& products, bool fixedOrder) const;
    // Rolls what a gift holds.
    static std::vector<int> GetGiftProducts(const MergeData::GiftItem& config);

private:
    void LoadData();
    void LoadBagConfig();
    void ClassifyGroups();
};
