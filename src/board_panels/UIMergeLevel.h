#pragma once

#include "ui/UIWindow.h"

// How far the player is towards the next level, and what it will bring.
class UIMergeLevel final : public UIWindow {
    std::string GetUIName() const override { return "UIMergeLevel"; }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;

    void ShowProgress();
    void ShowRewards();
    void ShowContainerStore();
};
