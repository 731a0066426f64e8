#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

// Marks an object with the name of the sprite that it is to show, for whoever looks for it.
class SpriteDetector final : public Component {
public:
    std::string spriteName;
    void Describe(Fields& field) override { field("spriteName", spriteName); }
};
