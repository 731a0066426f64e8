#pragma once

#include "ui/UIPopUp.h"

// Explains the magic hat. A tap anywhere closes it.
class UIMagicHatInfo final : public UIPopUp {
    void OnPreShow() override;
};
