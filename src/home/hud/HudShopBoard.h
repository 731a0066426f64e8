#pragma once

#include "home/hud/HudBoard.h"
#include "shop/UIShopView.h"

// The shop as a page of the home screen. The dot on its tab counts the day's presents.
class HudShopBoard final : public HudBoard {
public:
    HudShopBoard(Node* newBoard, Node* newDot);

    void Refresh() override;
    void OnEnter() override;
    void OnUpdate() override { shopView.Update(); }
    void RefreshDot();

private:
    void Click(const Action& action);

    UIShopView shopView;
    float lastClickTime = -1;
    Ref<Node> shopDot;
};
