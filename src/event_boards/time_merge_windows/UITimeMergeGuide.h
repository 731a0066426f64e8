#pragma once

#include "ui/UIPopUp.h"

// Invites the player to the timed game, once on each of its days.
class UITimeMergeGuide final : public UIPopUp {
public:
    static bool PopIfDue(); // false when it isn't

private:
    void OnCreate() override;
    void OnPreShow() override;
};
