/*
 * Runs the timers of the open items: producers' recharging and automatic stock, gifts, bubbles and
 * magic hats. SecondUpdate first caps each item's timers, then TickItem refills, ends waits and
 * lastly lets automatic producers drop items from the stock just renewed. Timers are stored as end
 * times in UTC ticks, with 0 for none, so time during which nothing was updated counts too.
 */
#include "framework/GameAudioManager.h"
#include "merging/GameRandom.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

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
bool HasPassed(Ticks end)
{
    // Strictly below zero, so a timer still runs at its exact end.
    return TimeLeft(end) < 0;
}

// The first timer of an item that runs, other than a producer's; 0 for none.
Ticks RunningTimer(const BoardItem& item)
{
    // OnTimerEnd tests the timers in this same order, so the one found here is the one it handles.
    for (const Ticks end : { item.giftCd, item.rewardCd, item.boosterItemTime })
        if (end > 0)
            return end;
    return 0;
}

// What an automatic producer's stock holds by now.
int StockByNow(const BoardItem& producer, const MergeData::ContainerItem& config)
{
    // autoContainerCd is the time at which the stock will be full, not when the next item comes.
    if (HasPassed(producer.autoContainerCd))
        return config.autoTimes;
    const auto seconds = static_cast<float>(TimeLeft(producer.autoContainerCd)) / TicksPerSecond;
    // Each interval still to come, even a begun one, is a missing item. With autoTimes 5, autoCd
    // 10 and 25 seconds left, 2.5 rounds up to 3 and the stock is 2. An autoCd of 0 counts as 1 to
    // avoid dividing by zero.
    return config.autoTimes
        - static_cast<int>(std::ceil(seconds / static_cast<float>(std::max(config.autoCd, 1))));
}

// -1 without anything to give.
int RollByWeight(const std::vector<MergeData::ProductItem>& products)
{
    int weights = 0;
    for (const MergeData::ProductItem& product : products)
        weights += product.value;
    // Weights 3 and 1 add up to 4. A draw of 2 falls to -1 at the first product and picks it; a
    // draw of 3 falls to 0 there and to -1 at the second.
    int drawn = GameRandom::Range(0, weights);
    for (const MergeData::ProductItem& product : products)
        if ((drawn -= product.value) < 0)
            return product.mergeId;
    return -1;
}

int NextAutoProduct(BoardItem& producer, const MergeData::ContainerItem& config)
{
    if (producer.autoProducts.empty())
        return RollByWeight(config.autoProducts);
    // Products lined up in advance go first and in order; weights decide only when none are left.
    const int first = producer.autoProducts.front();
    producer.autoProducts.erase(producer.autoProducts.begin());
    return first;
}
}

void MergeBoard::SecondUpdate()
{
    // Goes by cells and looks each item up afresh, since a tick can replace an item or put new
    // ones into other cells.
    for (const Position cell : OpenItems().Cells())
        if (const ItemPtr item = GetMergeItem(cell)) {
            LimitTimers(*item);
            TickItem(cell, *item);
        }
}

void MergeBoard::LimitTimer(Ticks& end, Ticks seconds)
{
    // Ends up to an hour beyond the longest wait are tolerated. For a wait of 600 seconds, an end
    // one hour ahead stays, while one two hours ahead is cut to 600 seconds from now. A timer at 0
    // is never touched.
    constexpr Ticks Tolerance = 3600 * TicksPerSecond;
    const Ticks latest = Clock::UtcNow() + seconds * TicksPerSecond;
    if (end > latest + Tolerance)
        end = latest;
}

void MergeBoard::LimitTimers(Item& item) const
{
    const auto& items = *MergeDataManager::Instance();
    if (const auto* producer = items.GetContainerConfig(item.groupId, item.mergeLevel)) {
        Ticks seconds = 0; // the parts recharge one after another
        // The sum grows from part to part: with 60 seconds each, the limits are 60, 120 and 180.
        for (Ticks& end : item.containerCdPart)
            LimitTimer(end, seconds += producer->OnePartCD());
        LimitTimer(item.autoContainerCd, producer->autoTimes * producer->autoCd);
    }
    if (const auto* gift = items.GetGiftConfig(item.groupId, item.mergeLevel))
        LimitTimer(item.giftCd, gift->lockTime);
}

void MergeBoard::TickItem(Position cell, Item& item)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    if (config) {
        const Ticks remaining = RefillParts(cell, item);
        const Ticks autoRemaining = TimeLeft(item.autoContainerCd);
        if (RefillAutoStock(item, *config))
            view.RefreshItem(cell);
        view.UpdateBlockCd(cell, remaining, autoRemaining);
    }
    if (const Ticks remaining = TickWait(cell, item))
        view.UpdateBlockCd(cell, remaining, 0);
    if (config && config->isAuto)
        AutoProduce(cell, item, *config);
}

// What is left until a gift opens, a bubble bursts or a magic hat vanishes; 0 for other items.
Ticks MergeBoard::TickWait(Position cell, const Item& item)
{
    // Kept aside because OnTimerEnd may clear the item's timer, as OpenGift does. The answer then
    // still refers to the old end and is negative.
    const Ticks end = RunningTimer(item);
    if (end > 0 && HasPassed(end))
        OnTimerEnd(cell, item);
    return end > 0 ? TimeLeft(end) : 0;
}

// Refills a producer for the cool-downs that have ended. Answers what is left of the next one.
Ticks MergeBoard::RefillParts(Position cell, Item& producer)
{
    // Several parts may have ended since the last look; they are counted together and filled in
    // one go.
    const auto ended = static_cast<int>(std::erase_if(producer.containerCdPart, HasPassed));
    if (ended > 0) {
        // Asked before the refill, so the effect plays only for a producer that had run empty.
        if (!producer.HasCharge())
            view.PlayContainerCdEnd(cell);
        producer.FillContainerByPart(ended);
    }
    return producer.containerCdPart.empty() ? 0 : TimeLeft(producer.containerCdPart.front());
}

// True when an automatic producer's stock has grown.
bool MergeBoard::RefillAutoStock(Item& producer, const MergeData::ContainerItem& config)
{
    if (!config.isAuto || producer.autoContainerCd <= 0)
        return false;
    const bool isFull = HasPassed(producer.autoContainerCd);
    const int stock = StockByNow(producer, config);
    // A finished timer passes even if the stock hasn't grown, because it still has to be reset to
    // 0 below.
    if (!isFull && stock <= producer.autoContainerTimes)
        return false;
    producer.autoContainerTimes = stock;
    if (stock == config.autoTimes)
        producer.autoContainerCd = 0;
    return true;
}

void MergeBoard::OnTimerEnd(Position cell, const Item& item)
{
    if (item.giftCd > 0)
        OpenGift(cell);
    else if (item.rewardCd > 0)
        BurstBubble(cell);
    else {
        // Neither a gift nor a bubble, so it is the booster's time that ran out, and a consolation
        // item takes its place.
        SetMergeItem(cell, ItemGroup::Consolation, 0);
        RefreshCell(cell);
        view.PlayBlockEffect(cell, "Effect_Magichat_Disappear", true, true, nullptr);
    }
}

void MergeBoard::AutoProduce(Position cell, Item& producer, const MergeData::ContainerItem& config)
{
    bool hasProduced = false;
    for (const TDirection direction : AutoDirections) {
        const Position to = cell.GoTo(direction);
        if (producer.autoContainerTimes <= 0)
            break;
        // Cells that are taken or off the board are passed over before a product is drawn, so none
        // of those lined up is lost.
        if (!HasGridDatas(to) || GetAreaItem(to))
            continue;
        const int mergeId = NextAutoProduct(producer, config);
        if (mergeId < 0)
            break;
        AddMergeItem(to, ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
        view.RefreshProduce(cell, to, nullptr);
        --producer.autoContainerTimes;
        // Each item taken puts off the time at which the stock is full.
        if (producer.autoContainerCd == 0)
            producer.autoContainerCd = Clock::UtcNow();
        // Keeps the timer in step with StockByNow. A full stock of 5 with autoCd 10 that gives 3
        // is due in 30 seconds, and 5 - 30 / 10 is the 2 that are left.
        producer.autoContainerCd += config.autoCd * TicksPerSecond;
        hasProduced = true;
    }
    // Refresh and sound come once for the whole round, however many items dropped.
    if (!hasProduced)
        return;
    view.RefreshItem(cell);
    GameAudioManager::PlaySound("sound_popmusic");
}
