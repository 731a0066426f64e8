/*
 * Plays a clip and sets its speed anew at each update, from a curve read at the share of the
 * duration gone by. The duration must be set before Play, since each update divides by it.
 */
#include "ui/AnimationSpeed.h"

#include "engine/animation/Clip.h"
#include "engine/core/Clock.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/GameDebug.h"

AnimationSpeed& AnimationSpeed::SetDuration(float seconds)
{
    duration = seconds;
    return *this;
}

AnimationSpeed& AnimationSpeed::SetDurationByArea(float speed, float area)
{
    // The area under the curve is its mean height: speed 2 with a curve area of 0.5 covers 10 in
    // 10 / 2 / 0.5 = 10 seconds.
    return SetDuration(area / speed / DefiniteIntegralCurve());
}

AnimationSpeed& AnimationSpeed::OnAllComplete(Action action)
{
    onAllComplete = std::move(action);
    return *this;
}

void AnimationSpeed::OnCreate()
{
    anim = GetNode().Get<ClipPlayer>();
    if (anim)
        return;
    GameDebug::Log("AnimationSpeed", "预制体需要Animation脚本!");
    SetEnabled(false);
}

void AnimationSpeed::Play(std::string_view clipName)
{
    anim->Play(clipName);
    startTime = Clock::GameTime();
    isPlaying = true;
}

void AnimationSpeed::OnUpdate()
{
    if (!isPlaying)
        return;
    const float share = (Clock::GameTime() - startTime) / duration;
    // Cleared before the callback runs, so that the callback may call Play again.
    isPlaying = share <= 1;
    if (isPlaying)
        anim->SetSpeed(curve.At(share));
    else
        onAllComplete();
}

void AnimationSpeed::ResetAnim()
{
    anim->SetTime(0);
    anim->SetSpeed(0);
}

void AnimationSpeed::Describe(Fields& field)
{
    field("curve", curve);
}
