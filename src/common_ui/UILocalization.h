#pragma once

#include "engine/scene/Component.h"

#include <string>

// Keeps the text beside it in the player's language:
//     "Text": { … }, "UILocalization": { "key": "UILogin_Start" }
class UILocalization final : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Describe(Fields& field) override;

private:
    void Refresh();

    std::string key; // without one, only the font changes
};
