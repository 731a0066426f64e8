#pragma once

#include "home/hud/HudBoard.h"

// The timed merge game and the two sub games.
class SubGameBoard final : public HudBoard {
public:
    using HudBoard::HudBoard;

    void Refresh() override;
    void OnUpdate() override;
    void OnHudShow() override;
    void OnHudHide() override;
};
