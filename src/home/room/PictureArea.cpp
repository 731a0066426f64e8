#include "home/room/PictureArea.h"

#include "engine/animation/Particles.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "framework/ParticleEffect.h"

#include <algorithm>
#include <limits>

Rect PictureArea(const Node& object)
{
    constexpr float Far = std::numeric_limits<float>::max();
    const Affine toOwn = object.ToWorld().Inverse();
    Vec2 min { Far, Far }, max { -Far, -Far };
    for (const SpriteRenderer* picture : object.GetAllInChildren<SpriteRenderer>()) {
        const Rect area = (toOwn * picture->GetNode().ToWorld()).Around(picture->Bounds());
        min = { std::min(min.x, area.Min().x), std::min(min.y, area.Min().y) };
        max = { std::max(max.x, area.Max().x), std::max(max.y, area.Max().y) };
    }
    return min.x <= max.x ? Rect::Between(min, max) : Rect {};
}

void SetArea(const ParticleEffect& effect, Vec2 size)
{
    if (!effect.EffectObj())
        return;
    for (ParticleSystem* particles : effect.EffectObj()->GetAllInChildren<ParticleSystem>()) {
        const Vec2 factor = particles->GetNode().Name() == "SmokeB" ? Vec2 { 1.2f, 1.2f } : Vec2 { 1, 1.5f };
        ParticleSystem::Settings settings = particles->GetSettings();
        settings.box = { size.x * factor.x, size.y * factor.y };
        particles->SetSettings(std::move(settings));
    }
}
