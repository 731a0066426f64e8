#pragma once

#include "ui/UIPopUp.h"

// Explains the battle pass.
class UIBattlePassInfo final : public UIPopUp {
    void OnCreate() override;
};
