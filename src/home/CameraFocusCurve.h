#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Component.h"

// How the home's camera moves to a piece of furniture and back.
class CameraFocusCurve final : public Component {
public:
    float focusDuration = 0.5f, backDuration = 0.5f; // seconds
    Curve focusCurve = Curve::Linear(), backCurve = Curve::Linear();

    void Describe(Fields& field) override;
};
