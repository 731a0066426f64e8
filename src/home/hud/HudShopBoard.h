#pragma once

#include "home/hud/HudBoard.h"

// The shop as a page of the home screen. The dot on its tab counts the day's presents.
class HudShopBoard final : public HudBoard {
public:
    using HudBoard::HudBoard;

    void Refresh() override;
    void OnUpdate() override;
    void OnLeave() override;
    void RefreshDot();
};
