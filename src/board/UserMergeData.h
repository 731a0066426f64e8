#pragma once

#include "merging/BoardItem.h"

// How well the player knows an item: what the collection book has of it.
namespace BookState {
enum State { NeverMet, Seen, Merged, Claimed }; // claimed: the book's reward for having merged it
}

// The saved state of the main board.
struct UserMergeData {
    using LockType = BoardItem::LockType;
    using MergeItemType = BoardItem::MergeItemType;
    using MergeItem = BoardItem;
    using MergeItemPtr = BoardItemPtr;
    using ArrayMergeItem = ItemGrid;

    // A reward that waits for a free cell.
    struct RewardItem {
        int mergeId = 0;
        std::vector<int> products; // what the item will hold; empty for its usual contents
        std::optional<int> ownLevel; // as the item will have it

        JSON_FIELDS(RewardItem, mergeId, products, ownLevel)

        // An item that leaves its cell, with what is still in it.
        static RewardItem Of(const MergeItem& item);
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
        enum class Place : int { Board, Bag, Queue, Basket, Gift };
        Place place = Place::Board;
        Position cell; // for a basket, x is which one
        MergeItemPtr item; // for contents of a gift, a gift with them
        std::vector<int> standIns; // what that gift holds meanwhile

        JSON_FIELDS(UnknownItem, place, cell, item, standIns)
    };

    using DictMergedInfo = OrderedMap<int, int>;

    ArrayMergeItem mergeItems { Position::ColumnCount, Position::RowCount }; // the board
    DictMergedInfo mergedInfos; // collection book: item id to BookState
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

    // Reads what LoadUserData will ask for, in the background.
    static void ReadAhead();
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
    // These set aside what only newer content knows, until that is there.
    void CheckRewardItems();
    void CheckContents(MergeItem& item);

    // None when no basket holds that chain.
    ContainerBag* GetContainerBag(int bagGroupId);
    bool HasBasket(int bagGroupId) const; // on the board
    // Whether there is anything of these chains: in a cell, a basket or a gift, among the rewards, or set aside.
    bool HasAnyOf(const std::vector<int>& groups) const;
    // A bag cell opened: hidden ones beside it can be opened now. Answers those.
    std::vector<Position> RevealBagNeighbours(Position cell);

private:
    void CheckCell(Position cell, bool inBag);
    void PutBackKnownItems();
    void PutBack(const UnknownItem& known);
    void PutBackPresents(const UnknownItem& gift);
    void SetAside(UnknownItem::Place place, Position cell, MergeItemPtr item);
    void CheckPresents(int holder, std::vector<int>& presents);
    void SetAsideUnknown(std::vector<int>& mergeIds);
    void RaiseMergedInfo(int mergeId, int state);
    static void RollAnew(MergeItem& item);
    void RepairBagLock(Position cell);
    void CheckBaskets();
    void PutBackBasket(int bagGroupId);
};
