#include "home/room/BuildEffectMaker.h"

#include "engine/animation/Particles.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "home/room/GrowAnimMaker.h"
#include "home/room/GrowAnimSelector.h"
#include "home/room/PictureArea.h"

#include <algorithm>

namespace {
using BuildEffect = BuildEffectMaker::BuildEffect;
constexpr float CloudWidth = 5; // of the area that it comes from, before it is scaled
constexpr float LastPartTime = 0.2f; // after which the dust may thin out
constexpr float SmallestScale = 65, LargestScale = 220; // walls and floors reach beyond the screen

// A little smaller than the piece, as the dust spreads.
BuildEffect UsualEffect(const Node& furniture)
{
    const Rect area = PictureArea(furniture);
    const float scale = std::clamp(area.width * 0.7f / CloudWidth, SmallestScale, LargestScale);
    return { .size = Vec2 { area.width * 0.7f, area.height * 0.45f } / scale,
        .scale = scale * furniture.LocalScale().x,
        .offset = area.Center() };
}

// Until then, the old piece stands among the parts of the new one.
void LastUntilGrown(const ParticleEffect& effect, const Node& furniture)
{
    if (!effect.EffectObj())
        return;
    const auto parts = static_cast<float>(furniture.GetAllInChildren<GrowAnimSelector>().size());
    for (ParticleSystem* particles : effect.EffectObj()->GetAllInChildren<ParticleSystem>()) {
        ParticleSystem::Settings settings = particles->GetSettings();
        settings.duration
            = BuildEffectMaker::DustTime + std::max(0.f, parts - 1) * GrowAnimMaker::PartDelay + LastPartTime;
        particles->SetSettings(std::move(settings));
    }
}

void Play(const BuildEffect& settings, Node* furniture, Node* effectLayer)
{
    Node* part = AppExtensions::FindTransform(furniture, settings.parent);
    const Node* target = part ? part : furniture;
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_RoomBuild");
    SetArea(*effect, settings.size);
    LastUntilGrown(*effect, *furniture);
    effect->SetTarget(effectLayer)
        .SetScale({ settings.scale, settings.scale, 1 })
        .SetPosition(target->LocalToWorld(Vec3 { settings.offset }))
        .Play();
}
}

void BuildEffectMaker::PlayAt(Node* furniture, Node* effectLayer)
{
    const auto maker = furniture->Get<BuildEffectMaker>();
    for (const BuildEffect& effect : maker ? maker->effectList : std::vector { UsualEffect(*furniture) })
        Play(effect, furniture, effectLayer);
}

void BuildEffectMaker::Describe(Fields& field)
{
    field("effectList", effectList);
}
