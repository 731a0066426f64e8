#pragma once

#include "ui/UIWindow.h"

// The buttons around the board: the way home, the bag, and what else there is to see. Every few seconds some
// of them say why they are worth a tap.
class UIMergeMenu final : public UIWindow {
public:
    UIMergeMenu();
    ~UIMergeMenu() override;

    // --- Bag ---
    Button* ButtonBag() const { return buttonBag; }
    Vec3 GetBagBtnPos() const; // in the world of the UI
    void SetBagImg(); // the bag was opened or closed
    void OnPushToBag(bool success); // an item was dropped on it
    void OnAreaFull(); // it offers its room
    void OnAreaNotFull();
    void RefreshContainerStore();

    // --- The hot air balloon's flight over the board ---
    void StartDownBalloon(); // from above the board
    void PauseBalloon();
    void ContinueBalloon();
    void SlowDownBalloon(); // it was hit
    void CrashBalloon(); // for the last time: it goes and leaves its present

private:
    std::string GetUIName() const override { return "UIMergeMenu"; }

    Ref<Button> buttonBag;
};
