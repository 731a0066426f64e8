#pragma once

#include "ui/UIPopUp.h"

// How far the player is towards the next level, and what it will bring.
class UIMergeLevel final : public UIPopUp {
    void OnPreShow() override;

    void ShowProgress();
    void ShowRewards();
    void ShowContainerStore();
};
