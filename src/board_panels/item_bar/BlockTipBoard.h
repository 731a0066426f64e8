#pragma once

#include "board_panels/UIItemBar.h"

// The bubble at the selected cell: above it, or below it in the uppermost rows.
class UIItemBar::BlockTipBoard {
public:
    explicit BlockTipBoard(Node* tipBoard);
    ~BlockTipBoard();

    void Hide() { board->SetActive(false); }
    // `cellCentre` is in the world of the UI.
    void Show(const TipOffer& offer, int price, Position cell, Vec3 cellCentre);
    bool TakesTap() const { return offered.TakesTap(PauseToRead); } // for what costs something

private:
    void OnTouchStart(const Touch& touch);
    void SetPosition(Position cell, Vec3 cellCentre, bool isLong);

    Ref<Node> board;
    Ref<Node> rotationItem; // stays upright when the board is turned
    Ref<Node> arrow;
    Position shownCell;
    std::string_view shownButton;
    Novelty offered;
};
