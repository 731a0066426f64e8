#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

// The timed game stands still.
class UITimeMergePause final : public TimeMergeWindow<UIPopUp> {
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override; // it goes on
};

// Does the player really want to go?
class UITimeMergeQuit final : public TimeMergeWindow<UIPopUp> {
    void OnCreate() override;
    void OnPreShow() override;
};
