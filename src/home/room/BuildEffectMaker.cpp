#include "home/room/BuildEffectMaker.h"

#include "engine/animation/Particles.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"

#include <algorithm>

namespace {
using BuildEffect = BuildEffectMaker::BuildEffect;
constexpr float UsualScale = 100;
constexpr Vec2 LargestCloud { 7, 6 }; // walls and floors reach beyond the screen

// The area that its pictures cover, in its own space.
Rect PicturesOf(const Node& furniture)
{
    const Affine toOwn = furniture.ToWorld().Inverse();
    Vec2 min, max;
    for (const SpriteRenderer* picture : furniture.GetAllInChildren<SpriteRenderer>()) {
        const Rect area = (toOwn * picture->GetNode().ToWorld()).Around(picture->Bounds());
        min = { std::min(min.x, area.Min().x), std::min(min.y, area.Min().y) };
        max = { std::max(max.x, area.Max().x), std::max(max.y, area.Max().y) };
    }
    return Rect::Between(min, max);
}

BuildEffect UsualEffect(const Node& furniture)
{
    const Rect area = PicturesOf(furniture);
    const Vec2 size = area.Size() * (0.7f / UsualScale);
    return { .size = { std::min(size.x, LargestCloud.x), std::min(size.y, LargestCloud.y) },
        .scale = UsualScale * furniture.LocalScale().x,
        .offset = area.Center() };
}

void SetSize(const Node& effect, Vec2 size)
{
    for (ParticleSystem* particles : effect.GetAllInChildren<ParticleSystem>()) {
        const Vec2 factor = particles->GetNode().Name() == "SmokeB" ? Vec2 { 1.2f, 1.2f } : Vec2 { 1, 1.5f };
        ParticleSystem::Settings settings = particles->GetSettings();
        settings.box = { size.x * factor.x, size.y * factor.y };
        particles->SetSettings(std::move(settings));
    }
}

void Play(const BuildEffect& settings, Node* furniture, Node* effectLayer)
{
    Node* part = AppExtensions::FindTransform(furniture, settings.parent);
    Node* target = part ? part : furniture;
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_RoomBuild");
    if (!effect->EffectObj())
        return;
    SetSize(*effect->EffectObj(), settings.size);
    effect->SetTarget(effectLayer)
        .SetScale({ settings.scale, settings.scale, 1 })
        .SetPosition(target->LocalToWorld(Vec3 { settings.offset }))
        .Play();
}
}

void BuildEffectMaker::PlayAt(Node* furniture, Node* effectLayer)
{
    const auto* maker = furniture->Get<BuildEffectMaker>();
    for (const BuildEffect& effect : maker ? maker->effectList : std::vector { UsualEffect(*furniture) })
        Play(effect, furniture, effectLayer);
}

void BuildEffectMaker::Describe(Fields& field)
{
    field("effectList", effectList);
}
