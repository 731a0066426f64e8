#pragma once

#include "ui/UIPopUp.h"

// Base of the windows that sell a weekday gift.
class UIWeeklyGift : public UIPopUp {
protected:
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
};
