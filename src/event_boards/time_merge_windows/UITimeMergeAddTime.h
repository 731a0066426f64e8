#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

// The time is up. More of it costs an advert, or diamonds.
class UITimeMergeAddTime final : public TimeMergeWindow<UIPopUp> {
    bool IsAwaited() const override { return TimeMergeLogic::Instance() && Game().CanAddTime(); }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override { }
    void ShowPoints() const;
    void ShowOffer() const;
    int Price() const; // below 1 when there is no more
    void Buy() const;
    void Finish() const;
};
