/*
 * Moves all timers of the board or the open bag forward, once per call of SecondUpdate. Timers are
 * stored as the moment at which they end, and 0 means that none is running. For each item the
 * limits are applied first, then producers refill, ended timers take effect, and automatic
 * producers drop their stock on the cells around them. An automatic producer's stock and the time
 * at which it is full describe the same state, so RefillAutoStock and AutoProduce have to keep
 * them in step.
 */
#include "board/GameRandom.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/GameAudioManager.h"

#include <algorithm>
#include <cmath>

namespace {
// Where an automatic producer drops its items, in this order.
constexpr std::array AutoDirections { TDirection::EDir_Down, TDirection::EDir_Right, TDirection::EDir_Left,
    TDirection::EDir_Up, TDirection::EDir_RightDown, TDirection::EDir_LeftDown, TDirection::EDir_RightUp,
    TDirection::EDir_LeftUp };

Ticks TimeLeft(Ticks end)
{
    return end - Clock::UtcNow();
}
// A timer of 0 counts as passed too, so callers that must tell an idle timer from an ended one
// check for that first.
bool HasPassed(Ticks end)
{
    return TimeLeft(end) < 0;
}

// The first timer of an item that runs, other than a producer's; 0 for none.
Ticks RunningTimer(const UserMergeData::MergeItem& item)
{
    // If several were set, the earlier in this list would win. OnTimerEnd tests the gift and the
    // bubble in the same order.
    for (const Ticks end : { item.giftCd, item.rewardCd, item.boosterItemTime })
        if (end > 0)
            return end;
    return 0;
}

// A timer that ends long after it could is one of a clock that was set back: it begins anew.
void LimitTimer(Ticks& end, Ticks seconds)
{
    constexpr Ticks Tolerance = 3600 * TicksPerSecond;
    const Ticks latest = Clock::UtcNow() + seconds * TicksPerSecond;
    // With a duration of 600 seconds, an end up to 4200 seconds ahead is left alone, and a later
    // one is set to 600 seconds from now. An idle timer of 0 never exceeds the limit.
    if (end > latest + Tolerance)
        end = latest;
}

void LimitTimers(UserMergeData::MergeItem& item)
{
    const auto& items = *MergeDataManager::Instance();
    if (const auto* producer = items.GetContainerConfig(item.groupId, item.mergeLevel)) {
        Ticks seconds = 0; // the parts recharge one after another
        // The sum grows from part to part: with 60 seconds each, the first may end in 60 seconds,
        // the second in 120, the third in 180.
        for (Ticks& end : item.containerCdPart)
            LimitTimer(end, seconds += producer->OnePartCD());
        // The longest wait is that of an empty stock, which needs one cool-down for each item.
        LimitTimer(item.autoContainerCd, producer->autoTimes * producer->autoCd);
    }
    if (const auto* gift = items.GetGiftConfig(item.groupId, item.mergeLevel))
        LimitTimer(item.giftCd, gift->lockTime);
    LimitTimer(item.rewardCd, NewBubbleSettingData::Instance->bubbleExistTime);
    LimitTimer(item.boosterItemTime, MergeBaseSettingData::Instance->magicHatDuration);
}

// What an automatic producer's stock holds by now.
int StockByNow(const UserMergeData::MergeItem& producer, const MergeData::ContainerItem& config)
{
    if (HasPassed(producer.autoContainerCd))
        return config.autoTimes;
    const auto seconds = static_cast<float>(TimeLeft(producer.autoContainerCd)) / TicksPerSecond;
    // Works back from the time left until the stock is full. With 5 items at 10 seconds each and
    // 25 seconds left, 2.5 rounds up to 3 missing, so 2 are in stock. The lower limit of 1 avoids
    // a division by zero.
    return config.autoTimes
        - static_cast<int>(std::ceil(seconds / static_cast<float>(std::max(config.autoCd, 1))));
}

// -1 without anything to give.
int RollByWeight(const std::vector<MergeData::ProductItem>& products)
{
    int weights = 0;
    for (const MergeData::ProductItem& product : products)
        weights += product.value;
    int drawn = GameRandom::Range(0, weights);
    for (const MergeData::ProductItem& product : products)
        if ((drawn -= product.value) < 0)
            return product.mergeId;
    return -1;
}
}

void MergeLogic::SecondUpdate()
{
    for (const Position cell : BoardCells) {
        // A copy of the pointer, because an ended timer can replace the item in its cell while it
        // is still in use here.
        const ItemPtr item = GetMergeItem(cell);
        if (!item)
            continue;
        LimitTimers(*item);
        if (isBagOpen)
            TickBagItem(cell, *item);
        else
            TickAreaItem(cell, *item);
    }
}

void MergeLogic::TickAreaItem(Position cell, Item& item)
{
    if (item.GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag)
        TickBasket(cell, item);

    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    if (config) {
        const Ticks remaining = RefillParts(cell, item);
        // Read before the refill, which sets the timer to 0 once the stock is full.
        const Ticks autoRemaining = TimeLeft(item.autoContainerCd);
        if (RefillAutoStock(item, *config))
            mergeView->RefreshItem(cell);
        mergeView->UpdateBlockCd(cell, remaining, autoRemaining);
    }
    if (const Ticks end = RunningTimer(item)) {
        if (HasPassed(end))
            OnTimerEnd(cell, item);
        mergeView->UpdateBlockCd(cell, TimeLeft(end), 0);
    }
    // Follows the refill, so items gained in this tick can drop at once.
    if (config && config->isAuto)
        AutoProduce(cell, item, *config);
}

void MergeLogic::TickBagItem(Position cell, Item& item)
{
    if (const auto* config
        = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel)) {
        // In the bag the stock of an automatic producer grows, but nothing is dropped from there.
        const Ticks remaining = RefillParts(cell, item);
        if (RefillAutoStock(item, *config))
            mergeView->PlayContainerCdEnd(cell);
        mergeView->UpdateBagBlockCd(cell, remaining);
    } else if (const Ticks end = RunningTimer(item)) {
        if (HasPassed(end))
            OnTimerEnd(cell, item);
        mergeView->UpdateBagBlockCd(cell, TimeLeft(end));
    }
}

// All producers in a basket recharge; the basket shows the time of the one that it shows.
void MergeLogic::TickBasket(Position cell, const Item& item)
{
    auto* basket = userMergeData->GetContainerBag(item.containerBagGroupId);
    if (!basket)
        return;
    for (int i = 0; i < static_cast<int>(basket->mergeItemList.size()); ++i) {
        Item& producer = *basket->mergeItemList[i];
        if (!MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel))
            continue;
        // SecondUpdate limits the basket alone; the producers inside are on no cell and need it
        // here.
        LimitTimers(producer);
        const Ticks remaining = RefillParts(cell, producer);
        if (i == basket->curSelectIndex)
            mergeView->UpdateBlockCd(cell, remaining, 0);
    }
}

// Refills a producer for the cool-downs that have ended. Answers what is left of the next one.
Ticks MergeLogic::RefillParts(Position cell, Item& producer)
{
    const auto ended = static_cast<int>(std::erase_if(producer.containerCdPart, HasPassed));
    if (ended > 0) {
        // Asked before the refill, so the effect plays only for a producer that had run empty.
        if (!producer.HasCharge())
            mergeView->PlayContainerCdEnd(cell);
        producer.FillContainerByPart(ended);
    }
    // The parts recharge in turn, so the first one left is the next to end.
    return producer.containerCdPart.empty() ? 0 : TimeLeft(producer.containerCdPart.front());
}

// True when an automatic producer's stock has grown.
bool MergeLogic::RefillAutoStock(Item& producer, const MergeData::ContainerItem& config)
{
    if (!config.isAuto || producer.autoContainerCd <= 0)
        return false;
    const bool isFull = HasPassed(producer.autoContainerCd);
    const int stock = StockByNow(producer, config);
    // A passed timer goes on even if the stock has not grown, because it still has to be reset to
    // 0 below.
    if (!isFull && stock <= producer.autoContainerTimes)
        return false;
    producer.autoContainerTimes = stock;
    if (stock == config.autoTimes)
        producer.autoContainerCd = 0;
    return true;
}

// A gift opens; a bubble bursts and a magic hat vanishes, each leaving a small consolation.
void MergeLogic::OnTimerEnd(Position cell, const Item& item)
{
    if (item.giftCd > 0) {
        OpenGift(cell);
        return;
    }
    // Noted before the cell gets its new item, as it decides on the effect and the sound
    // afterwards.
    const bool isBubble = item.rewardCd > 0;
    SetMergeItem(cell, ItemGroup::Consolation, 0, isBagOpen);
    RefreshCell(cell);
    mergeView->PlayBlockEffect(
        cell, isBubble ? "Effect_Bubble" : "Effect_Magichat_Disappear", true, true, nullptr);
    if (isBubble)
        GameAudioManager::PlaySound("sound_bubblebreak");
}

void MergeLogic::AutoProduce(Position cell, Item& producer, const MergeData::ContainerItem& config)
{
    bool hasProduced = false;
    for (const TDirection direction : AutoDirections) {
        const Position to = cell.GoTo(direction);
        if (producer.autoContainerTimes <= 0)
            break;
        // Cells beyond the edge and occupied cells are skipped without using up stock.
        if (!to.IsAvailable() || GetAreaItem(to))
            continue;
        const int mergeId = NextAutoProduct(producer, config);
        // Without a product to give, the other directions would fare no better.
        if (mergeId < 0)
            break;
        const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
        AddMergeItem(to, group, level);
        mergeView->RefreshProduce(cell, to, nullptr);
        --producer.autoContainerTimes;
        // Each item taken puts off the time at which the stock is full.
        if (producer.autoContainerCd == 0)
            producer.autoContainerCd = Clock::UtcNow();
        // Keeps the timer in line with StockByNow. If 3 of a full stock of 5 are dropped at 10
        // seconds each, the timer ends in 30 seconds, which reads as 2 items left.
        producer.autoContainerCd += config.autoCd * TicksPerSecond;
        hasProduced = true;
        produced(*GetAreaItem(to), to);
    }
    if (!hasProduced)
        return;
    mergeView->RefreshItem(cell);
    GameAudioManager::PlaySound("sound_popmusic");
}

int MergeLogic::NextAutoProduct(Item& producer, const MergeData::ContainerItem& config)
{
    // The producer's own list is used up from the front first; only then is the next product drawn
    // by weight.
    if (producer.autoProducts.empty())
        return RollByWeight(config.autoProducts);
    const int first = producer.autoProducts.front();
    producer.autoProducts.erase(producer.autoProducts.begin());
    return first;
}
