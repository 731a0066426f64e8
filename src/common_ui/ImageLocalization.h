#pragma once

#include "common_ui/LocalizedComponent.h"

#include <string>
#include <string_view>

enum class GameLanguage;

// Keeps the picture beside it in the player's language: its sprite is `key` + "_english", "_japanese" …
class ImageLocalization final : public LocalizedComponent {
public:
    void SetKey(std::string newKey);
    static std::string_view EndingFor(GameLanguage language);

    void Describe(Fields& field) override;

private:
    void Refresh() override;

    std::string key;
};
