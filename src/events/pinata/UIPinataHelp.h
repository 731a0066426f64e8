#pragma once

#include "ui/UIPopUp.h"

// The piñata's rules. A tap anywhere ends them.
class UIPinataHelp final : public UIPopUp {
    void OnPreShow() override;
};
