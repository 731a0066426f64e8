#pragma once

#include "ui/UIPopUp.h"

// The piñata is empty, and the event is over.
class UIPinataEventOver final : public UIPopUp {
    void OnCreate() override;
};
