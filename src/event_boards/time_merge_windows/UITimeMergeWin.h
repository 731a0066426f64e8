#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

// All stars, or a new record.
class UITimeMergeWin final : public TimeMergeWindow<UIPopUp> {
    bool IsAwaited() const override { return TimeMergeLogic::Instance(); }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};
