#include "home/room/BuildEffectMaker.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "home/room/PictureArea.h"

#include <algorithm>

namespace {
using BuildEffect = BuildEffectMaker::BuildEffect;
constexpr float UsualScale = 100;
constexpr Vec2 LargestCloud { 7, 6 }; // walls and floors reach beyond the screen

BuildEffect UsualEffect(const Node& furniture)
{
    const Rect area = PictureArea(furniture);
    const Vec2 size = area.Size() * (0.7f / UsualScale);
    return { .size = { std::min(size.x, LargestCloud.x), std::min(size.y, LargestCloud.y) },
        .scale = UsualScale * furniture.LocalScale().x,
        .offset = area.Center() };
}

void Play(const BuildEffect& settings, Node* furniture, Node* effectLayer)
{
    Node* part = AppExtensions::FindTransform(furniture, settings.parent);
    const Node* target = part ? part : furniture;
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_RoomBuild");
    SetArea(*effect, settings.size);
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
