#include "ui/AnimationSpeed.h"

#include "engine/scene/Fields.h"

AnimationSpeed& AnimationSpeed::SetDuration(float seconds)
{
    duration = seconds;
    return *this;
}

AnimationSpeed& AnimationSpeed::SetDurationByArea(float, float)
{
    return *this;
}

AnimationSpeed& AnimationSpeed::OnAllComplete(Action action)
{
    onAllComplete = std::move(action);
    return *this;
}

void AnimationSpeed::Play(std::string_view)
{
    onAllComplete();
}

void AnimationSpeed::ResetAnim() { }
void AnimationSpeed::OnUpdate() { }

void AnimationSpeed::Describe(Fields& field)
{
    field("curve", curve);
}
