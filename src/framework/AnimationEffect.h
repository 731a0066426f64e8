#pragma once

#include "framework/EffectBase.h"

class ClipPlayer;

// The clip of an animated object.
class AnimationEffect : public EffectBase {
public:
    AnimationEffect& SetClip(std::string_view clipName);
    float GetDuration() const override;

protected:
    void InitData() override;
    void PlayEffect() override;
    void StopEffect(bool immediate) override;
    bool CanRecovery() const override;

private:
    Ref<ClipPlayer> player;
    std::string clip; // "" is the default one
};
