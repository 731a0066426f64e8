#pragma once

#include "engine/scene/Component.h"

// Bends the text beside it around a circle below it.
class FontCurve final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& field) override;

private:
    float radius = 2500;
};
