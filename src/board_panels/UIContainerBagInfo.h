#pragma once

#include "ui/UIPopUp.h"

// Explains the basket, over its window. A tap anywhere closes it.
class UIContainerBagInfo final : public UIPopUp {
    void OnPreShow() override;
};
