#pragma once

#include "ui/UIPopUp.h"

// In place of an advert, where the phone keeps adverts from knowing their player: he may allow it.
class UIIOSGoToTracking final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;

    void GoToTracking();
};
