#pragma once

#include "engine/core/Clock.h"
#include "engine/core/JsonOptional.h"
#include "merging/Grid.h"
#include "merging/MergeData.h"

#include <memory>
#include <vector>

// The item in a cell of a board, with all that it needs to go on after a restart. What it can do follows from
// what it holds. Times are ends of timers in UTC ticks; 0 means that none is set.
struct BoardItem {
    enum class LockType : int {
        EmptyGrid = -1, // a hole: the board has no such cell
        Normal, // a free item
        WeakLock, // shown, but only a like item merged onto it frees it
        Lock, // hidden; a merge beside it weakens the lock
        Max
    };

    enum class MergeItemType : int {
        Normal,
        Container, // producer
        Booster, // special item
        Gift,
        Bubble,
        ContainerBag, // basket
    };

    int groupId = -1; // its chain; -1 for a bubble, and in texts for an empty cell
    int mergeLevel = 0;
    int lockLevel = 0; // 0 free, 1 weakly locked, 2 or more locked, -1 for a hole
    int autoContainerTimes = 0; // automatic producer: items ready to drop
    std::vector<Ticks> containerCdPart; // producer: ends of its running cool-downs, each a part of the charge
    Ticks autoContainerCd = 0; // automatic producer: when its stock is full again
    bool giftLock = false; // gift: its unlocking has not begun
    Ticks giftCd = 0; // gift: end of its unlocking
    int rewardFromId = 0; // bubble: the item that it holds
    Ticks rewardCd = 0; // bubble: when it bursts
    std::vector<int> products; // items handed out next, the first one first
    std::vector<int> refillProducts; // producer: charge from a refill item, handed out before `products`
    std::vector<int> autoProducts; // automatic producer: items dropped before its usual ones
    std::vector<int> prepareProducts; // producer: items rolled already and waiting to enter the charge
    Ticks boosterItemTime = 0; // magic hat: when it vanishes
    int boosterProgress = 0; // magic hat: energy counted towards its next copy
    int containerBagGroupId = -1; // basket: which container bag it shows
    std::optional<int> ownLevel; // producer: its real one, while the game has fewer levels of its chain

    JSON_FIELDS(BoardItem, groupId, mergeLevel, lockLevel, autoContainerTimes, containerCdPart,
        autoContainerCd, giftLock, giftCd, rewardFromId, rewardCd, products, refillProducts, autoProducts,
        prepareProducts, boosterItemTime, boosterProgress, containerBagGroupId, ownLevel)

    // A new one, without its contents.
    static std::shared_ptr<BoardItem> Of(int mergeId);

    int Id() const { return groupId * 100 + mergeLevel; }
    LockType GetLockType() const;
    MergeItemType GetMergeItemType() const;
    bool IsFree() const { return GetLockType() == LockType::Normal; }
    bool IsHole() const { return lockLevel < 0; }
    bool IsRunningBubble() const { return rewardCd > 0; }
    // What texts write for an empty cell.
    bool IsNothing() const { return groupId < 0 && rewardFromId < 1 && !IsHole(); }
    // A producer that a tap gets something from.
    bool HasCharge() const { return !products.empty() || !refillProducts.empty(); }
    bool IsRefillable() const; // a refill item charges it
    bool IsDivisible() const { return mergeLevel >= 1 && !ownLevel; } // scissors make two of it
    // The next item of the charge, taken out. There must be one.
    int TakeProduct();

    // What a new item of its kind holds.
    void SetUp();
    // These fill a producer with rolled items: its charge, its refill charge, or the charge that a number
    // of finished cool-downs brings back (0 for a whole one).
    void FillContainerByCount(int count);
    void FillContainerByItem(int count);
    void FillContainerByPart(int part);
    void RefillPrepareList(const MergeData::ContainerItem& config);
    // After a load: a producer that rests by itself never stays short of charge without a cool-down.
    void TopUpCharge();
    // An automatic producer begins to fill its stock.
    void StartAutoStock(const MergeData::ContainerItem& config);
    // A producer begins to recharge from nothing.
    void StartCoolDowns(const MergeData::ContainerItem& config);
    // A cool-down for each part of the charge that was used, one after another.
    void QueueCoolDowns(const MergeData::ContainerItem& config);
    // Two producers became one of the next level, which is ready at once.
    void ChargeAfterMerge(const BoardItem& other, const MergeData::ContainerItem& config);

private:
    void RollInto(std::vector<int>& charge, int count);
};

using BoardItemPtr = std::shared_ptr<BoardItem>;
using ItemGrid = Grid<BoardItemPtr>; // an empty cell holds none
