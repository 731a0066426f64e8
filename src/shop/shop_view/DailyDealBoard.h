#pragma once

#include "shop/UIShopView.h"

// The presents of the day: a pack and energy, each for nothing and then for adverts.
class UIShopView::DailyDealBoard {
public:
    DailyDealBoard(Node* newBoard, const AddClick& addClick);

    void Refresh();
    void Update(); // every second
    void CloseInfoInTime(); // every frame

private:
    struct Present;
    static const Present Pack, Energy;

    void MakeInfo();
    void Bind(const Present& present, const AddClick& addClick) const;
    void Refresh(const Present& present) const;
    void Take(const Present& present, bool isFree) const;

    Ref<Node> board, info;
    double infoStart = 0;
};
