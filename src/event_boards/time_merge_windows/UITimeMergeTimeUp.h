#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

// A banner that ends the game, for a second. Then the player can get more time, or has won.
class UITimeMergeTimeUp final : public TimeMergeWindow<UIPopUp> {
public:
    void PopTimeUp();
    void PopWin();

private:
    bool IsAwaited() const override { return showBoard; }
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnBackKey() override { endTime = 0; }

    bool isWin = false;
    bool showBoard = false;
    float endTime = 0;
};
