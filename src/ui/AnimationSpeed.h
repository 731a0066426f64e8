#pragma once

#include "engine/animation/Curve.h"
#include "engine/core/Action.h"
#include "engine/scene/Component.h"

#include <string_view>

class ClipPlayer;

// Plays a clip of the ClipPlayer beside it at a speed that follows a curve, such as a wheel that runs down.
class AnimationSpeed final : public Component {
public:
    AnimationSpeed& SetDuration(float seconds);
    // As long as it takes to cover `area` when the curve is multiplied by this speed.
    AnimationSpeed& SetDurationByArea(float speed, float area);
    float DefiniteIntegralCurve() const { return curve.Area(); }
    AnimationSpeed& OnAllComplete(Action action);
    void Play(std::string_view clipName = {});
    void ResetAnim(); // to its start, at rest

    void OnCreate() override;
    void OnUpdate() override;
    void Describe(Fields& field) override;

private:
    Curve curve; // of the speed, over the share of the duration
    Ref<ClipPlayer> anim;
    float duration = 0;
    float startTime = 0;
    bool isPlaying = false;
    Action onAllComplete;
};
