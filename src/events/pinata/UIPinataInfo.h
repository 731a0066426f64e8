#pragma once

#include "ui/UIPopUp.h"

// Introduces the piñata.
class UIPinataInfo final : public UIPopUp {
public:
    static void ShowFTUEMode(); // by a lesson, which goes on at once
};
