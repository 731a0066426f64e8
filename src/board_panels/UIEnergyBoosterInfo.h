#pragma once

#include "common_ui/Novelty.h"
#include "ui/UIPopUp.h"

// Explains the energy booster, with which taps on producers cost and give more, and offers to switch it on.
class UIEnergyBoosterInfo final : public UIPopUp {
public:
    static void ShowTip();
    // The tutorial's form: a tap closes it, and the booster flies to its button.
    static void ShowFTUEMode();

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;

    void SwitchOn();
    void FlyToButton();

    bool isTutorial = false;
    Novelty offer; // may come up while fingers are busy on the board
};
