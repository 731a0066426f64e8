#pragma once

#include "engine/scene/Component.h"

// Bends the text beside it around a circle below it.
class FontCurve final : public Component {
public:
    float Radius() const { return radius; }
    void Describe(Fields& field) override;

private:
    float radius = 2500;
};
