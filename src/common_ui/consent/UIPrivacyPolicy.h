#pragma once

#include "ui/UIPopUp.h"

#include <string>

// The terms, and what happens to the player's data. Where the law asks for it, he agrees here. Nothing
// opens it yet.
class UIPrivacyPolicy final : public UIPopUp {
public:
    // For the next showing. `isGdpr`: his consent is needed.
    void SetPrivacyPolicy(bool isGdpr, std::string urlService, std::string urlPrivacy);

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override { }

    void Accept();

    std::string urlService, urlPrivacy;
    bool isGdpr = false;
};
