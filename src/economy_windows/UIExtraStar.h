#pragma once

#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

// Explains the extra stars of orders, and leads to where there are more.
class UIExtraStar final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    void Refresh() const;
    void ShowTip(std::string_view tip, bool hasBonus) const;

    EverySecond second;
};
