#pragma once

#include "board/Position.h"
#include "ui/UIWindow.h"

// The bar under the board, which tells about the selected item and what can be done with it. So far it is an
// empty card.
class UIMergeItemBar final : public UIWindow {
public:
    enum class BoardType { MergeItem, BattlePass, WeekChallenge, MergeRace };

    void SetSelectPos(Position cell, bool hideBoard) { }
    void SetSelectItem(int mergeId) { } // one that is not on the board
    void ChangeType(BoardType type, bool refresh, bool force) { }
    void RefreshBasketBoard() { }
    // A battle pass item flies from its cell to the battle pass.
    void OnCollectBP(Node* from, Position cell) { }
    void OnTaskFinish() { }
    Vec3 GetBoosterButtonPos() const { return {}; }

private:
    std::string GetUIName() const override { return "UIMergeItemBar"; }
};
