#include "merging/BoardItem.h"

#include "framework/CloudFlag.h"
#include "framework/GameDebug.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"

#include <cmath>
#include <tuple>

namespace {
// From this level on, a merged producer gets a fresh charge in place of what was left of the two.
constexpr int FreshChargeLevel = 5;

// How many items a charge has, as a factor.
float ChargeFactor()
{
    const float factor = static_cast<float>(CloudFlag::GetInt("ProduceCountTime", 100)) / 100;
    GameDebug::Log("ProduceTime", "ProduceTime:{}", factor);
    return factor;
}

int TakeFront(std::vector<int>& items)
{
    const int first = items.front();
    items.erase(items.begin());
    return first;
}
}

BoardItem::LockType BoardItem::GetLockType() const
{
    return lockLevel < 2 ? static_cast<LockType>(lockLevel) : LockType::Lock;
}

BoardItem::MergeItemType BoardItem::GetMergeItemType() const
{
    const auto& items = *MergeDataManager::Instance();
    if (groupId == ItemGroup::Basket)
        return MergeItemType::ContainerBag;
    if (rewardCd > 0 || rewardFromId > 0)
        return MergeItemType::Bubble;
    if (giftLock || giftCd > 0)
        return MergeItemType::Gift;
    if (autoContainerTimes >= 1 || autoContainerCd > 0 || !containerCdPart.empty())
        return MergeItemType::Container;
    if (!refillProducts.empty() || !autoProducts.empty() || !prepareProducts.empty())
        return MergeItemType::Container;
    if (!products.empty())
        return items.GetGiftConfig(groupId, mergeLevel) ? MergeItemType::Gift : MergeItemType::Container;
    return items.GetSpecialConfig(groupId, mergeLevel) ? MergeItemType::Booster : MergeItemType::Normal;
}

BoardItemPtr BoardItem::Of(int mergeId)
{
    auto item = std::make_shared<BoardItem>();
    std::tie(item->groupId, item->mergeLevel) = MergeDataManager::ParseMergeId(mergeId);
    return item;
}

bool BoardItem::IsRefillable() const
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    return config && config->times > 0 && config->overType == MergeData::ContainerItem::OverType::CD;
}

int BoardItem::TakeProduct()
{
    return TakeFront(refillProducts.empty() ? products : refillProducts);
}

void BoardItem::SetUp()
{
    const auto& items = *MergeDataManager::Instance();
    if (const auto* producer = items.GetContainerConfig(groupId, mergeLevel)) {
        if (producer->emptyInit && producer->isAuto)
            StartAutoStock(*producer);
        else if (producer->emptyInit)
            StartCoolDowns(*producer);
        else if (producer->isAuto)
            autoContainerTimes = producer->autoTimes;
        else if (producer->overType != MergeData::ContainerItem::OverType::CD)
            products = items.GetContainerProducts(*producer, producer->times);
        else
            FillContainerByPart(0);
    }
    if (const auto* gift = items.GetGiftConfig(groupId, mergeLevel)) {
        giftLock = gift->lockTime > 0;
        products = MergeDataManager::GetGiftProducts(*gift);
    }
}

void BoardItem::RollInto(std::vector<int>& charge, int count)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    if (!config)
        return;
    for (int i = 0; i < count; ++i) {
        if (prepareProducts.empty())
            RefillPrepareList(*config);
        // Remote settings can make charges so small that a roll gives nothing.
        if (prepareProducts.empty())
            return;
        charge.push_back(TakeFront(prepareProducts));
    }
}

void BoardItem::FillContainerByCount(int count)
{
    RollInto(products, count);
    GameDebug::Log("TestContainer", "按个填充容器，填充{}个", count);
}

void BoardItem::FillContainerByItem(int count)
{
    RollInto(refillProducts, count);
    GameDebug::Log("TestContainer", "道具填充容器，填充{}个", count);
}

void BoardItem::FillContainerByPart(int part)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    if (!config)
        return;
    const int full = part == 0 ? config->times : part * config->OnePartCount();
    const int rolled = static_cast<int>(std::ceil(ChargeFactor() * static_cast<float>(full)));
    const int count = std::min(rolled, config->times - static_cast<int>(products.size()));
    FillContainerByCount(count);
    GameDebug::Log("TestContainer", "按段填充容器，填充{}个", count);
}

void BoardItem::RefillPrepareList(const MergeData::ContainerItem& config)
{
    const float count = ChargeFactor() * static_cast<float>(config.times);
    prepareProducts = MergeDataManager::Instance()->GetContainerProducts(config, static_cast<int>(count));
}

void BoardItem::TopUpCharge()
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    if (!config || config->overType != MergeData::ContainerItem::OverType::CD || !containerCdPart.empty())
        return;
    if (const int missing = config->times - static_cast<int>(products.size()); missing > 0)
        FillContainerByCount(missing);
}

void BoardItem::StartAutoStock(const MergeData::ContainerItem& config)
{
    autoContainerCd = Clock::UtcNow() + config.autoTimes * config.autoCd * TicksPerSecond;
    autoContainerTimes = 0;
}

void BoardItem::StartCoolDowns(const MergeData::ContainerItem& config)
{
    const Ticks end = Clock::UtcNow() + config.OnePartCD() * TicksPerSecond;
    containerCdPart.insert(containerCdPart.end(), std::max(config.cdPart, 0), end);
}

void BoardItem::QueueCoolDowns(const MergeData::ContainerItem& config)
{
    const int missing = config.times - static_cast<int>(products.size());
    const int perPart = std::max(config.OnePartCount(), 1);
    const int parts = (missing + perPart - 1) / perPart;
    while (static_cast<int>(containerCdPart.size()) < parts) {
        const Ticks start = containerCdPart.empty() ? Clock::UtcNow() : containerCdPart.back();
        containerCdPart.push_back(start + config.OnePartCD() * TicksPerSecond);
        GameDebug::Log("TestContainer", "{}:{}", containerCdPart.size(), containerCdPart.back());
    }
}

void BoardItem::ChargeAfterMerge(const BoardItem& other, const MergeData::ContainerItem& config)
{
    refillProducts.insert(refillProducts.end(), other.refillProducts.begin(), other.refillProducts.end());
    if (mergeLevel >= FreshChargeLevel) {
        products.clear();
        FillContainerByPart(0);
        return;
    }
    if (other.products.size() > products.size())
        products = other.products;
    containerCdPart.clear();
    FillContainerByCount(static_cast<int>(ChargeFactor() * static_cast<float>(config.times)));
}
