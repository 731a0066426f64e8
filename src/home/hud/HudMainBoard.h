#pragma once

#include "home/hud/HudBoard.h"

// The page in the middle: the way to the board, decorating, and a button for each event and offer that is
// open.
class HudMainBoard final : public HudBoard {
public:
    using HudBoard::HudBoard;

    void Refresh() override;
    void OnUpdate() override;
};
