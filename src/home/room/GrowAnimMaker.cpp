#include "home/room/GrowAnimMaker.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "home/room/GrowAnimSelector.h"
#include "home/room/PictureArea.h"

#include <algorithm>

namespace {
constexpr float PixelsPerUnit = 100; // of effects

int OrderOf(const GrowAnimSelector* part)
{
    const auto picture = part->GetNode().Get<SpriteRenderer>();
    return picture ? picture->SortingOrder() : 0;
}

void PlayEndEffect(Node* furniture)
{
    if (!furniture)
        return;
    const Rect area = PictureArea(*furniture);
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_RoomBuildEnd");
    SetArea(*effect, area.Size() * (1 / PixelsPerUnit));
    effect->SetTarget(furniture)
        .SetScale({ PixelsPerUnit, PixelsPerUnit, 1 })
        .SetLocalPosition(Vec3 { area.Center() })
        .Play();
}
}

void GrowAnimMaker::PlayGrowAgile(float delay, Action onStart, Action onComplete, bool needEndEffect)
{
    const auto finish = [furniture = Ref<Node>(&GetNode()), onComplete, needEndEffect] {
        onComplete();
        if (needEndEffect)
            PlayEndEffect(furniture);
    };
    std::vector<GrowAnimSelector*> parts = GetNode().GetAllInChildren<GrowAnimSelector>();
    if (parts.empty()) {
        onStart();
        return finish();
    }
    std::ranges::stable_sort(parts, {}, OrderOf);
    for (GrowAnimSelector* part : parts)
        part->GetNode().SetActive(false);
    for (std::size_t i = 0; i < parts.size(); ++i)
        parts[i]->Play(delay + static_cast<float>(i) * PartDelay, i == 0 ? onStart : Action {},
            i + 1 == parts.size() ? Action { finish } : Action {});
}
