#pragma once

#include "ui/UIPopUp.h"

// The gift for new players, outside the shop.
class UINoviceGift final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
};
