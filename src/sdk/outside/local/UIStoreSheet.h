#pragma once

#include "ui/UIWindow.h"

// The screen on which the store of this machine asks whether the player wants to buy.
class UIStoreSheet final : public UIWindow {
public:
    void Ask(std::string_view product, std::string_view price, Callback<bool> onAnswer);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnBackKey() override { Answer(false); }
    void OnHideOver() override;

    void Answer(bool isAgreed);

    Callback<bool> answered;
    bool hasAgreed = false;
};
