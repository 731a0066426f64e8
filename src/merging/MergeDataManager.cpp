#include "merging/MergeDataManager.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "merging/GameDataText.h"
#include "merging/GameRandom.h"
#include "merging/ItemValues.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {
using ProductList = std::vector<MergeData::ProductItem>;
constexpr std::string_view Missing = "没有找到Merge配置数据，请在编辑器配置Merge数据！";

template <class Table> void CollectGroups(const Table& table, std::vector<int>& groups)
{
    groups.clear();
    for (const auto& [mergeId, config] : table)
        if (const int group = ItemGroup::Of(mergeId); !Contains(groups, group))
            groups.push_back(group);
}

bool Gives(const ProductList& products, int group, int upToLevel)
{
    return std::ranges::any_of(products, [=](const MergeData::ProductItem& product) {
        return ItemGroup::Of(product.mergeId) == group && ItemGroup::LevelOf(product.mergeId) <= upToLevel;
    });
}

// Every entry as often as its value says, within reason: wrong letters have contents, too.
std::vector<int> Repeated(const ProductList& products)
{
    constexpr int Most = 1000;
    std::vector<int> items;
    for (const MergeData::ProductItem& product : products)
        items.insert(items.end(), std::clamp(product.value, 0, Most), product.mergeId);
    return items;
}

void SwapByChance(std::vector<int>& items, int partners)
{
    for (int& item : items)
        std::swap(item, items[GameRandom::Range(0, partners)]);
}
}

MergeDataManager::MergeDataManager()
    : SingleInstance(RefuseSecond { "重复的单例：MergeDataManager" })
{
    LoadData();
    LoadBagConfig();
}

MergeDataManager::MergeDataManager(MergeData data, MergeBagConfig bag)
    : SingleInstance(RefuseSecond { "重复的单例：MergeDataManager" })
    , mergeData(std::move(data))
    , bagConfig(std::move(bag))
{
    ClassifyGroups();
}

void MergeDataManager::LoadData()
{
    mergeData = RecordFrom<MergeData>(GameDataText("MergeData", Missing));
    ClassifyGroups();
}

void MergeDataManager::LoadBagConfig()
{
    bagConfig = RecordFrom<MergeBagConfig>(GameDataText("MergeBagConfig", Missing));
}

void MergeDataManager::ClassifyGroups()
{
    CollectGroups(mergeData.containerConfig, containerGroups);
    CollectGroups(mergeData.collectConfig, collectGroups);
    CollectGroups(mergeData.giftConfig, giftGroups);
    CollectGroups(mergeData.specialConfig, specialGroups);
    normalGroups.clear();
    for (const auto& [group, config] : mergeData.groupConfig) {
        const auto has = [group = group](const std::vector<int>* groups) { return Contains(*groups, group); };
        if (std::ranges::none_of(
                std::array { &containerGroups, &collectGroups, &giftGroups, &specialGroups }, has))
            normalGroups.push_back(group);
    }
}

int MergeDataManager::GetGroupMaxLevel(int group) const
{
    const auto* config = GetMergeGroup(group);
    return config ? config->maxLevel : 0;
}

bool MergeDataManager::IsAvailableItem(int group, int level) const
{
    const auto* config = GetMergeGroup(group);
    return config && level >= 0 && level <= config->maxLevel;
}

std::string MergeDataManager::GetItemIcon(int group, int level) const
{
    const auto* config = GetMergeGroup(group);
    return config ? config->resName + std::to_string(level) : "";
}

std::string MergeDataManager::GetItemName(int group, int level) const
{
    const auto* config = GetMergeGroup(group);
    return config ? config->name + std::to_string(level) : "";
}

std::string MergeDataManager::GetItemNickName(int group) const
{
    const auto* config = GetMergeGroup(group);
    return config ? config->name : "";
}

std::vector<int> MergeDataManager::GetGiftGroups(bool skipNoPoke) const
{
    if (skipNoPoke)
        return giftGroups;
    std::vector<int> listed;
    std::ranges::copy_if(giftGroups, std::back_inserter(listed), [this](int group) {
        const auto* gift = GetGiftConfig(group, 0);
        return gift && !gift->noPoke;
    });
    return listed;
}

bool MergeDataManager::IsContainerItem(int group) const
{
    return Contains(containerGroups, group);
}

const MergeData::ContainerItem* MergeDataManager::GetContainerConfig(int group, int level) const
{
    return mergeData.containerConfig.Find(GetMergeId(group, level));
}
const MergeData::GiftItem* MergeDataManager::GetGiftConfig(int group, int level) const
{
    return mergeData.giftConfig.Find(GetMergeId(group, level));
}
const MergeData::CollectItem* MergeDataManager::GetCollectConfig(int group, int level) const
{
    return mergeData.collectConfig.Find(GetMergeId(group, level));
}
const MergeData::SpecialItem* MergeDataManager::GetSpecialConfig(int group, int level) const
{
    return mergeData.specialConfig.Find(GetMergeId(group, level));
}

const MergeBagConfig::LockItem* MergeDataManager::GetBagLockItem(Position cell) const
{
    return bagConfig.lockItems.Contains(cell) ? &bagConfig.lockItems[cell] : nullptr;
}

std::string MergeDataManager::GetBagLockIcon(const MergeBagConfig::LockItem& lock) const
{
    switch (lock.unlockType) {
    case MergeBagConfig::UnlockType::ByItem:
        return GetItemIcon(lock.mergeId);
    case MergeBagConfig::UnlockType::ByMoney:
        return "c_diamond_1";
    case MergeBagConfig::UnlockType::ByCoin:
        return "c_coin_1";
    case MergeBagConfig::UnlockType::ByAds:
        return "c_ads";
    case MergeBagConfig::UnlockType::None:
        break;
    }
    return {};
}

int MergeDataManager::GetItemNewValue(int mergeId) const
{
    const int* value = mergeData.valueConfig.Find(mergeId);
    return value ? *value : -1;
}

int MergeDataManager::GetItemTaskValue(int mergeId) const
{
    if (const ItemValues* values = ItemValues::InForce())
        return values->GetBaseDifficultyValue(mergeId);
    const auto* config = GetMergeGroup(ItemGroup::Of(mergeId));
    if (!config)
        return 0;
    return static_cast<int>(std::ceil(config->add + std::ldexp(config->time, ItemGroup::LevelOf(mergeId))));
}

int MergeDataManager::GetItemSellValue(int mergeId) const
{
    if (const ItemValues* values = ItemValues::InForce())
        return values->GetTransactionValue(mergeId);
    const int value = GetItemNewValue(mergeId);
    return value >= 1 ? value : GetItemTaskValue(mergeId);
}

int MergeDataManager::GetNearTaskValueItem(int group, int targetValue, bool beyond) const
{
    const int maxLevel = GetGroupMaxLevel(group);
    for (int level = 0; level <= maxLevel; ++level) {
        const int mergeId = GetMergeId(group, level);
        if (GetItemTaskValue(mergeId) <= targetValue)
            continue;
        if (beyond)
            return mergeId;
        return level > 0 ? mergeId - 1 : -1;
    }
    return maxLevel < 0 ? -1 : GetMergeId(group, maxLevel);
}

std::vector<int> MergeDataManager::GetFromList(int group, int level, bool skipGift) const
{
    std::vector<int> sources;
    for (const auto& [mergeId, container] : mergeData.containerConfig) {
        if (Gives(container.products, group, level))
            sources.push_back(mergeId);
        if (Gives(container.autoProducts, group, level))
            sources.push_back(mergeId);
    }
    if (skipGift)
        return sources;
    for (const auto& [mergeId, gift] : mergeData.giftConfig)
        if (!gift.noComeFrom && Gives(gift.products, group, level))
            sources.push_back(mergeId);
    return sources;
}

std::vector<int> MergeDataManager::GetFromGroupList(int group) const
{
    constexpr int AnyLevel = 99;
    std::vector<int> groups;
    for (const auto& [mergeId, container] : mergeData.containerConfig) {
        const bool gives
            = Gives(container.products, group, AnyLevel) || Gives(container.autoProducts, group, AnyLevel);
        if (gives && !Contains(groups, ItemGroup::Of(mergeId)))
            groups.push_back(ItemGroup::Of(mergeId));
    }
    return groups;
}

std::vector<int> MergeDataManager::GetContainerProducts(
    const MergeData::ContainerItem& config, int count) const
{
    const ProductList& products = config.products;
    const int weights = std::accumulate(products.begin(), products.end(), 0,
        [](int sum, const auto& product) { return sum + product.value; });
    if (count < 1 || weights < 1)
        return {};

    std::vector<int> rolled;
    const float perWeight = static_cast<float>(count) / static_cast<float>(weights);
    for (const MergeData::ProductItem& product : products)
        rolled.insert(rolled.end(), static_cast<std::size_t>(perWeight * static_cast<float>(product.value)),
            product.mergeId);
    while (static_cast<int>(rolled.size()) < count)
        rolled.push_back(products[GameRandom::Range(0, static_cast<int>(products.size()))].mergeId);
    // The last place never gives its item away by its own draw.
    SwapByChance(rolled, static_cast<int>(rolled.size()) - 1);
    return rolled;
}

std::vector<int> MergeDataManager::GetMergeRewardProducts(const ProductList& products, bool fixedOrder) const
{
    std::vector<int> items = Repeated(products);
    if (!fixedOrder)
        SwapByChance(items, static_cast<int>(items.size()));
    return items;
}

std::vector<int> MergeDataManager::GetGiftProducts(const MergeData::GiftItem& config)
{
    std::vector<int> pool = Repeated(config.products);
    if (config.type == MergeData::ProductType::ByCount) {
        SwapByChance(pool, static_cast<int>(pool.size()));
        return pool;
    }
    std::vector<int> drawn;
    for (int i = 0; i < config.times && !pool.empty(); ++i)
        drawn.push_back(pool[GameRandom::Range(0, static_cast<int>(pool.size()))]);
    return drawn;
}
