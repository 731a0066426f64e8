#pragma once

#include "ui/UIWindow.h"

// Stands in for an advert: it shows where one would come, and goes on when it is closed. Nothing opens it yet.
class UIMockADS final : public UIWindow {
public:
    void MockADS(std::string_view ads, Action newCallback);

private:
    void OnCreate() override;
    void OnPreHide() override;

    Action callback;
};
