#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Action.h"
#include "engine/scene/Component.h"

#include <string_view>

// Plays a clip of the ClipPlayer beside it at a speed that follows a curve, such as a wheel that runs down.
class AnimationSpeed final : public Component {
public:
    AnimationSpeed& SetDuration(float seconds);
    // As long as it takes to cover `area` when the curve is multiplied by this speed.
    AnimationSpeed& SetDurationByArea(float speed, float area);
    AnimationSpeed& OnAllComplete(Action action);
    void Play(std::string_view clipName = {});
    void ResetAnim(); // to its start, at rest

    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    Curve curve; // of the speed, over the share of the duration
    float duration = 0;
    Action onAllComplete;
};
