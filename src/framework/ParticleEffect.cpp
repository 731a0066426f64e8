#include "framework/ParticleEffect.h"

#include "engine/animation/Particles.h"

#include <algorithm>

void ParticleEffect::InitData()
{
    particle = effectObj->GetInChildren<ParticleSystem>();
    const auto allParticles = effectObj->GetAllInChildren<ParticleSystem>();
    const auto allTrails = effectObj->GetAllInChildren<Trail>();
    particles.assign(allParticles.begin(), allParticles.end());
    trails.assign(allTrails.begin(), allTrails.end());
}

void ParticleEffect::PlayEffect()
{
    for (const auto& trail : trails)
        if (trail)
            trail->SetEnabled(true);
    if (particle)
        particle->Play();
}

void ParticleEffect::StopEffect(bool immediate)
{
    for (const auto& system : particles) {
        if (!system)
            continue;
        if (immediate)
            system->Clear();
        else
            system->StopEmitting();
    }
    for (const auto& trail : trails) {
        if (!trail)
            continue;
        trail->Clear();
        trail->SetEnabled(false);
    }
}

bool ParticleEffect::CanRecovery() const
{
    return !particle || std::ranges::none_of(particles, [](const auto& system) {
        return system && system->GetNode().IsActiveInHierarchy() && system->IsPlaying();
    });
}

float ParticleEffect::GetDuration() const
{
    return particle ? particle->GetSettings().duration : 0;
}

EffectBase& ParticleEffect::SetDuration(float seconds)
{
    for (const auto& system : particles) {
        if (!system)
            continue;
        ParticleSystem::Settings settings = system->GetSettings();
        settings.duration = seconds;
        settings.lifetime = { seconds, seconds };
        system->SetSettings(std::move(settings));
    }
    return *this;
}
