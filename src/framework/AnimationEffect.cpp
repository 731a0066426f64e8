#include "framework/AnimationEffect.h"

#include "engine/animation/Clip.h"

void AnimationEffect::InitData()
{
    player = effectObj->Get<ClipPlayer>();
}

AnimationEffect& AnimationEffect::SetClip(std::string_view clipName)
{
    clip = clipName;
    return *this;
}

void AnimationEffect::PlayEffect()
{
    if (player)
        player->Play(clip);
}

void AnimationEffect::StopEffect(bool)
{
    if (player)
        player->Stop();
}

bool AnimationEffect::CanRecovery() const
{
    return !player || !player->IsPlaying();
}

float AnimationEffect::GetDuration() const
{
    const AnimationClip* playing
        = player ? player->FindClip(clip.empty() ? player->DefaultClip() : clip) : nullptr;
    return playing ? playing->Length() : 0;
}
