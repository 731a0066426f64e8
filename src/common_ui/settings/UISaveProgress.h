#pragma once

#include "ui/UIPopUp.h"

// Invites the player to sign in, so that his game is kept in the cloud.
class UISaveProgress final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnDestroy() override;

    void Show(std::string_view panel) const; // alone
    void ShowHead();
    void OnClickGoogle();
    void OnLoginSuccess();
    void OnLoginFail();
};
