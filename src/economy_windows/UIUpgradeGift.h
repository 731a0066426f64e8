#pragma once

#include "ui/UIPopUp.h"

// Tells of the gift for players who come from an older version. They already have it.
class UIUpgradeGift final : public UIPopUp {
    void OnCreate() override;
};
