#pragma once

#include "merging/BoardItem.h"

#include <utility>

class MergeLogic;

// What the player could do next on the main board.
class MergeHints {
public:
    using Cells = std::vector<Position>;
    using CellPairs = std::vector<std::pair<Position, Position>>;

    explicit MergeHints(const MergeLogic& ofBoard)
        : board(ofBoard)
    {
    }

    CellPairs GetMergeItemPos(bool onlyContainer) const; // items to merge
    Cells GetContainerHelpPos(bool onlyTask) const; // producers to tap
    Cells GetGiftHelpPos() const;
    Cells GetMaxLevelResourcePos() const;
    Cells GetTipPosition(int mergeId) const; // what leads to the item
    static int GetFromContainer(int mergeId); // -1 when no producer makes it

private:
    Cells GetCanProductPos(int group) const;
    Cells GetLockContainerPos(int group) const;
    CellPairs FindUnlockPairs(bool onlyContainer, std::vector<int>& used) const;
    bool IsMergeHint(int mergeId, bool onlyContainer) const;
    static bool IsOpenedGift(const BoardItem& item);
    std::vector<int> MissingGroups() const;
    Cells FindLowerLevels(int mergeId) const;

    const MergeLogic& board;
};
