/*
 * Tells the kind of an item from its state and manages what a producer has to give. There are two
 * stocks, products for the normal charge and refillProducts for what a refill item brought, and
 * TakeProduct empties the latter first. Both are filled by RollInto, which draws from
 * prepareProducts and has that list rolled again when it runs out. Cooldowns are kept as end
 * times, one for each part of the charge.
 */
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board/UserMergeData.h"
#include "framework/GameDebug.h"

#include <cmath>

namespace {
// From this level on, a merged producer gets a fresh charge in place of what was left of the two.
constexpr int FreshChargeLevel = 5;

// The list must not be empty.
int TakeFront(std::vector<int>& items)
{
    const int first = items.front();
    items.erase(items.begin());
    return first;
}
}

UserMergeData::LockType UserMergeData::MergeItem::GetLockType() const
{
    // Levels 0 and 1 stand for themselves; 2, 3 and above all count as Lock.
    return lockLevel < 2 ? static_cast<LockType>(lockLevel) : LockType::Lock;
}

UserMergeData::MergeItemType UserMergeData::MergeItem::GetMergeItemType() const
{
    const auto& items = *MergeDataManager::Instance();
    // The order decides where several states meet: a producer inside a bubble is a Bubble, and one
    // under a gift lock is a Gift.
    if (groupId == ItemGroup::Basket)
        return MergeItemType::ContainerBag;
    if (rewardCd > 0 || rewardFromId > 0)
        return MergeItemType::Bubble;
    if (giftLock || giftCd > 0)
        return MergeItemType::Gift;
    // Cooldowns count as well, so a producer that is empty but recharging is still a Container.
    if (autoContainerTimes >= 1 || autoContainerCd > 0 || !containerCdPart.empty())
        return MergeItemType::Container;
    if (!refillProducts.empty() || !autoProducts.empty() || !prepareProducts.empty())
        return MergeItemType::Container;
    // Gifts and producers both use products, so the config has to tell them apart.
    if (!products.empty())
        return items.GetGiftConfig(groupId, mergeLevel) ? MergeItemType::Gift : MergeItemType::Container;
    return items.GetSpecialConfig(groupId, mergeLevel) ? MergeItemType::Booster : MergeItemType::Normal;
}

int UserMergeData::MergeItem::TakeProduct()
{
    // One of the two stocks must hold something, which the caller has to make sure of.
    return TakeFront(refillProducts.empty() ? products : refillProducts);
}

void UserMergeData::MergeItem::RollInto(std::vector<int>& charge, int count)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    if (!config)
        return;
    for (int i = 0; i < count; ++i) {
        // What is left of the list stays for the next fill: of 10 prepared, a fill of 4 leaves 6,
        // and these come first next time.
        if (prepareProducts.empty())
            RefillPrepareList(*config);
        // Remote settings can make charges so small that a roll gives nothing.
        if (prepareProducts.empty())
            return;
        charge.push_back(TakeFront(prepareProducts));
    }
}

void UserMergeData::MergeItem::FillContainerByCount(int count)
{
    RollInto(products, count);
    GameDebug::Log("TestContainer", "按个填充容器，填充{}个", count);
}

void UserMergeData::MergeItem::FillContainerByItem(int count)
{
    RollInto(refillProducts, count);
    GameDebug::Log("TestContainer", "道具填充容器，填充{}个", count);
}

void UserMergeData::MergeItem::FillContainerByPart(int part)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(groupId, mergeLevel);
    if (!config)
        return;
    // Part 0 stands for the whole charge. With times 12, 4 to a part and part 2, full is 8; a
    // factor of 1.5 makes 12 of it.
    const int full = part == 0 ? config->times : part * config->OnePartCount();
    const int rolled
        = static_cast<int>(std::ceil(MergeLogic::GetProduceCountTime() * static_cast<float>(full)));
    // Holds the charge to times: with 6 products there already, those 12 shrink to 6. A charge
    // that is over the limit gives a negative count, which rolls nothing.
    const int count = std::min(rolled, config->times - static_cast<int>(products.size()));
    FillContainerByCount(count);
    GameDebug::Log("TestContainer", "按段填充容器，填充{}个", count);
}

void UserMergeData::MergeItem::RefillPrepareList(const MergeData::ContainerItem& config)
{
    // Cut down, not rounded up as in FillContainerByPart: a factor of 0.3 on 3 times asks for 0
    // products.
    const float count = MergeLogic::GetProduceCountTime() * static_cast<float>(config.times);
    prepareProducts = MergeDataManager::Instance()->GetContainerProducts(config, static_cast<int>(count));
}

void UserMergeData::MergeItem::StartAutoStock(const MergeData::ContainerItem& config)
{
    // The end of the whole stock, not of one piece: 6 times at 10 seconds end 60 seconds from now.
    autoContainerCd = Clock::UtcNow() + config.autoTimes * config.autoCd * TicksPerSecond;
    autoContainerTimes = 0;
}

void UserMergeData::MergeItem::StartCoolDowns(const MergeData::ContainerItem& config)
{
    const Ticks end = Clock::UtcNow() + config.OnePartCD() * TicksPerSecond;
    // The parts all end at the same moment, unlike those of QueueCoolDowns. A negative cdPart is
    // raised to 0, as it would otherwise turn into a huge count.
    containerCdPart.insert(containerCdPart.end(), std::max(config.cdPart, 0), end);
}

void UserMergeData::MergeItem::QueueCoolDowns(const MergeData::ContainerItem& config)
{
    const int missing = config.times - static_cast<int>(products.size());
    const int perPart = std::max(config.OnePartCount(), 1);
    // Rounds up: with 7 missing and 4 to a part, 2 parts are needed. At least 1 to a part keeps
    // the division from failing.
    const int parts = (missing + perPart - 1) / perPart;
    while (static_cast<int>(containerCdPart.size()) < parts) {
        // A part starts when the one before it ends, so they run one after the other. Parts
        // already queued count, and a second call adds none.
        const Ticks start = containerCdPart.empty() ? Clock::UtcNow() : containerCdPart.back();
        containerCdPart.push_back(start + config.OnePartCD() * TicksPerSecond);
        GameDebug::Log("TestContainer", "{}:{}", containerCdPart.size(), containerCdPart.back());
    }
}

void UserMergeData::MergeItem::ChargeAfterMerge(
    const MergeItem& other, const MergeData::ContainerItem& config)
{
    if (mergeLevel >= FreshChargeLevel) {
        // Cleared first, since FillContainerByPart adds no more than what is missing up to times.
        products.clear();
        FillContainerByPart(0);
        return;
    }
    // The larger rest is kept, not the sum: 3 and 5 leave 5. A roll of times on top isn't held to
    // the limit, so with times 10 and a factor of 1 the result is 15.
    if (other.products.size() > products.size())
        products = other.products;
    containerCdPart.clear();
    FillContainerByCount(
        static_cast<int>(MergeLogic::GetProduceCountTime() * static_cast<float>(config.times)));
    // Refills were paid for with an item, so those of both producers are kept.
    refillProducts.insert(refillProducts.end(), other.refillProducts.begin(), other.refillProducts.end());
}
