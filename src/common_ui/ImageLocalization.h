#pragma once

#include "engine/scene/Component.h"

#include <string>
#include <string_view>

enum class GameLanguage;

// Keeps the picture beside it in the player's language: its sprite is `key` + "_english", "_japanese" …
class ImageLocalization final : public Component {
public:
    void SetKey(std::string newKey);
    static std::string_view EndingFor(GameLanguage language);

    void OnCreate() override;
    void OnDestroy() override;
    void Describe(Fields& field) override;

private:
    void RefreshImage();

    std::string key;
};
