#pragma once

#include "home/hud/HudBoard.h"

// The list of the rooms, and the collection book.
class HudMenuBoard final : public HudBoard {
public:
    using HudBoard::HudBoard;

    void Refresh() override;
    void OnUpdate() override;
};
