#pragma once

#include "engine/scene/Component.h"

#include <string>

// Keeps the picture beside it in the player's language: its sprite is `key` + "_english", "_japanese" …
class ImageLocalization final : public Component {
public:
    void SetKey(std::string newKey);

    void OnCreate() override;
    void OnDestroy() override;
    void Describe(Fields& field) override;

private:
    void RefreshImage();

    std::string key;
};
