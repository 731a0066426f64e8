#pragma once

#include "framework/EffectBase.h"

#include <vector>

class ParticleSystem;
class Trail;

// Particle systems and trails.
class ParticleEffect : public EffectBase {
public:
    float GetDuration() const override;
    EffectBase& SetDuration(float seconds) override;

protected:
    void InitData() override;
    void PlayEffect() override;
    void StopEffect(bool immediate) override;
    bool CanRecovery() const override;

private:
    Ref<ParticleSystem> particle; // the main one
    std::vector<Ref<ParticleSystem>> particles;
    std::vector<Ref<Trail>> trails;
};
