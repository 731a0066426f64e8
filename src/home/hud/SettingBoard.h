#pragma once

#include "home/hud/HudBoard.h"

// The switches for sound, music and vibration, and the ways to help, languages and the cloud.
class SettingBoard final : public HudBoard {
public:
    using HudBoard::HudBoard;

    void Refresh() override;
};
