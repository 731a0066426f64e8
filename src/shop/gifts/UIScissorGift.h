#pragma once

#include "shop/gifts/UIWeeklyGift.h"

// The weekday gift of scissors. It explains what they do.
class UIScissorGift final : public UIWeeklyGift {
    void OnCreate() override;
    void OnPreShow() override;
};
