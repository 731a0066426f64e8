#pragma once

#include "ui/UIPopUp.h"

#include <vector>

// Celebrates a new level with a fanfare and shows what it has brought; the player owns it already.
class UILevelUp final : public UIPopUp {
public:
    // `onHideOver` runs once, when the window has gone. With PopSub, the window below comes back then.
    static void ShowLevelUp(Action onHideOver = nullptr, WindowMode mode = WindowMode::Pop);
    // Unasked, when there is a new level to tell of. If it can't come now, the home or the board shows it later.
    static void TryShowLevelUp();

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnPreHide() override;
    void OnHideOver() override;
    void OnBackKey() override;

    void FillRewards();
    void FillContainerStore();
    void SetIdleEffects(bool isActive);
    static void RefreshBoardWindows();

    std::vector<Ref<Node>> appearing; // hidden cells that pop up at the end of the showing
    Action afterHide;
};
