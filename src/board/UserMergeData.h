#pragma once

#include "board/Grid.h"
#include "board/MergeData.h"
#include "engine/core/Clock.h"

#include <memory>

// The saved state of the main board. Times are ends of timers in UTC ticks; 0 means that none is set.
struct UserMergeData {
    enum class LockType : int {
        EmptyGrid = -1, // not part of the playing field (event boards)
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

    // The item in a cell, with all that it needs to go on after a restart.
    struct MergeItem {
        int groupId = -1; // its chain; -1 for a bubble, and in texts for an empty cell
        int mergeLevel = 0;
        int lockLevel = 0; // 0 free, 1 weakly locked, 2 or more locked
        int autoContainerTimes = 0; // automatic producer: items ready to drop
        std::vector<Ticks>
            containerCdPart; // producer: ends of its running cool-downs, each a part of the charge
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

        JSON_FIELDS(MergeItem, groupId, mergeLevel, lockLevel, autoContainerTimes, containerCdPart,
            autoContainerCd, giftLock, giftCd, rewardFromId, rewardCd, products, refillProducts, autoProducts,
            prepareProducts, boosterItemTime, boosterProgress, containerBagGroupId)

        int Id() const { return groupId * 100 + mergeLevel; }
        LockType GetLockType() const;
        MergeItemType GetMergeItemType() const;
        bool IsFree() const { return GetLockType() == LockType::Normal; }
        bool IsRunningBubble() const { return rewardCd > 0; }
        // A producer that a tap gets something from.
        bool HasCharge() const { return !products.empty() || !refillProducts.empty(); }
        // The next item of the charge, taken out. There must be one.
        int TakeProduct();

        // These fill a producer with rolled items: its charge, its refill charge, or the charge that a number
        // of finished cool-downs brings back (0 for a whole one).
        void FillContainerByCount(int count);
        void FillContainerByItem(int count);
        void FillContainerByPart(int part);
        void RefillPrepareList(const MergeData::ContainerItem& config);
        // An automatic producer begins to fill its stock.
        void StartAutoStock(const MergeData::ContainerItem& config);
        // A producer begins to recharge from nothing.
        void StartCoolDowns(const MergeData::ContainerItem& config);
        // A cool-down for each part of the charge that was used, one after another.
        void QueueCoolDowns(const MergeData::ContainerItem& config);
        // Two producers became one of the next level, which is ready at once.
        void ChargeAfterMerge(const MergeItem& other, const MergeData::ContainerItem& config);

    private:
        void RollInto(std::vector<int>& charge, int count);
    };
    using MergeItemPtr = std::shared_ptr<MergeItem>;

    // A reward that waits for a free cell.
    struct RewardItem {
        int mergeId = 0;
        std::vector<int> products; // what the item will hold; empty for its usual contents

        JSON_FIELDS(RewardItem, mergeId, products)
    };

    // What a basket holds: producers of one chain, one of which it shows and taps.
    struct ContainerBag {
        int bagGroupId = 0;
        std::vector<MergeItemPtr> mergeItemList;
        int curSelectIndex = 0;

        JSON_FIELDS(ContainerBag, bagGroupId, mergeItemList, curSelectIndex)

        // The producer shown, or the one at an index; an index past the end goes back to the first. None when
        // empty.
        MergeItemPtr GetItem();
        MergeItemPtr GetItem(int index);
        void ResetIndex() { curSelectIndex = 0; }

        // Puts a copy of a producer in.
        void AddMergeItem(const MergeItem& item);
        // Highest level first, and shows the first.
        void Sort();
        // Merges pairs of equal level until none is left. True when any merged.
        bool AutoMerge();
        bool TryMerge();

    private:
        static void Merge(MergeItem& kept, const MergeItem& removed);
    };

    // An item of newer content than the game has now. It waits in the save until its content is there again.
    struct UnknownItem {
        enum class Place : int { Board, Bag, Queue, Basket };
        Place place = Place::Board;
        Position cell; // for a basket, x is which one
        MergeItemPtr item;

        JSON_FIELDS(UnknownItem, place, cell, item)
    };

    using ArrayMergeItem = Grid<MergeItemPtr>; // an empty cell holds none
    using DictMergedInfo = OrderedMap<int, int>;

    ArrayMergeItem mergeItems { Position::ColumnCount, Position::RowCount }; // the board
    DictMergedInfo mergedInfos; // collection book: item id to 1 seen, 2 merged, 3 claimed
    Grid<int> bagLockInfos { Position::ColumnCount,
        Position::RowCount }; // 0 open, 1 can be opened now, 2 hidden
    ArrayMergeItem bagItems { Position::ColumnCount, Position::RowCount };
    Grid<int> bagProgress { Position::ColumnCount,
        Position::RowCount }; // paid so far towards opening a bag cell
    std::vector<RewardItem> rewardItems; // the reward queue; the first leaves first
    std::vector<ContainerBag> containerBag; // one for each basket on the board

    JSON_FIELDS(UserMergeData, mergeItems, mergedInfos, bagLockInfos, bagItems, bagProgress, rewardItems,
        containerBag)

    std::vector<UnknownItem> unknownItems; // saved under a name of their own

    // The saved board, or the start board for a new player.
    static std::unique_ptr<UserMergeData> LoadUserData();
    // The start board, from the text "MergeAreaData". Throws without it.
    static std::unique_ptr<UserMergeData> LoadAreaData();
    static void SaveUserData(const UserMergeData* data);

    // Mends what content updates and older versions left behind; after every load.
    void CheckUserData();
    // Rolls all charges anew, once for saves from before the present product tables.
    void RefeshAllContainer();
    // Puts back baskets that are missing from the board.
    void CheckBusketExist();

    // None when no basket holds that chain.
    ContainerBag* GetContainerBag(int bagGroupId);
    // A bag cell opened: hidden ones beside it can be opened now. Answers those.
    std::vector<Position> RevealBagNeighbours(Position cell);

private:
    void CheckCell(Position cell, bool inBag);
    void PutBackKnownItems();
    void PutBack(const UnknownItem& known);
    void SetAside(UnknownItem::Place place, Position cell, MergeItemPtr item);
    void CheckContents(MergeItem& item);
    void CheckPresents(std::vector<int>& presents);
    void RaiseMergedInfo(int mergeId, int state);
    static void RollAnew(MergeItem& item);
    void RepairBagLock(Position cell);
    void CheckBaskets();
    void CheckRewardItems();
    void PutBackBasket(int bagGroupId);
};
