#pragma once

#include "common_ui/LocalizedComponent.h"

#include <string>

// Keeps the text beside it in the player's language:
//     "Text": { … }, "UILocalization": { "key": "UILogin_Start" }
class UILocalization final : public LocalizedComponent {
public:
    void Describe(Fields& field) override;

private:
    void Refresh() override;

    std::string key; // without one, only the font changes
};
