#pragma once

#include "ui/UIPopUp.h"

#include <string>

// Opens a mail to the support on one of three topics, with what the support needs to find the player.
class UISupport final : public UIPopUp {
    void OnCreate() override;

    static void SendSupport(const std::string& supportType);
    static void CloseAll();
};
