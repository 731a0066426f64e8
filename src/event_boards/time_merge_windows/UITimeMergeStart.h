#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

// Ready? The clock runs when it has been closed.
class UITimeMergeStart final : public TimeMergeWindow<UIPopUp> {
public:
    void PopStart();
    void PopAddTime(float seconds); // the game goes on for so long

private:
    bool IsAwaited() const override { return TimeMergeLogic::Instance(); }
    void OnCreate() override;
    void OnPreShow() override;
    void OnHideOver() override;
    void OnBackKey() override { }

    bool isAddTime = false;
    float addedSeconds = 0;
};
