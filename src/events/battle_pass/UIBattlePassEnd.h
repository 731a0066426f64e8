#pragma once

#include "ui/UIPopUp.h"

// Pays what was reached but not taken in a season that is over. The player has it as soon as this opens;
// however he leaves, the reward window shows it.
class UIBattlePassEnd final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};
