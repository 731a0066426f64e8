#pragma once

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

// On a piece of furniture: the clouds of dust in which it is built. Without it there is one, as large as the
// piece.
class BuildEffectMaker final : public Component {
public:
    static constexpr float DustTime = 1; // seconds before the piece grows in it

    struct BuildEffect {
        std::string parent; // the part of the piece that it hides; blank for the piece itself
        Vec2 size { 1, 1 }; // of the area that the dust comes from
        float scale = 0; // pixels for a unit of the size
        Vec2 offset;
        JSON_FIELDS(BuildEffect, parent, size, scale, offset)
    };

    static void PlayAt(Node* furniture, Node* effectLayer);
    void Describe(Fields& field) override;

private:
    std::vector<BuildEffect> effectList;
};
