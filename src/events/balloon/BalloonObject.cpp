#include "events/balloon/BalloonObject.h"

#include "board_panels/UIHotAirBalloon.h"
#include "board_panels/UIMergeMenu.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameObjectPool.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
constexpr Vec3 EffectScale { 100, 100, 1 };

UIMergeMenu& Menu()
{
    return CurrentUI().Get<UIMergeMenu>();
}

void ShowItem(Image* image, int mergeId)
{
    AppExtensions::SetSprite(image, MergeDataManager::Instance()->GetItemIcon(mergeId));
}
}

void HotAirBalloonManager::BalloonObject::Create()
{
    if (obj)
        return;
    obj = CurrentPool().CreatePrefab("BalloonPrefab", Menu().Transform());
    obj->SetActive(false);
    aniTrans = obj->FindDeep("Ani");
    item = obj->FindDeep("BalloonItem")->Get<Image>();
    for (std::size_t i = 0; i < itemGroup.size(); ++i)
        itemGroup[i] = obj->FindDeep(fmt::format("BalloonItems_{}", i + 1))->Get<Image>();
    for (std::size_t i = 0; i < balloonImgs.size(); ++i) {
        balloonImgs[i] = obj->FindDeep(fmt::format("Balloon{}", i + 1))->Get<Image>();
        effectTarget[i] = obj->FindDeep(fmt::format("Target{}", i + 1));
    }
    // With its last small balloon it falls, and what it brings is shown then.
    obj->FindDeep("a_balloon_7")->Get<Button>()->clicked.Add([this] {
        if (balloonCount > 0)
            OnClick();
    });
    obj->FindDeep("Button")->Get<Button>()->clicked.Add([this] { OnClickBalloon(); });
}

void HotAirBalloonManager::BalloonObject::Start(std::vector<int> items)
{
    Create();
    id = std::move(items);
    playing = true;
    balloonCount = SmallBalloons;
    for (const auto& image : balloonImgs)
        image->SetEnabled(true);
    aniTrans->SetActive(true);
    ShowItems();
    Menu().StartDownBalloon();
}

void HotAirBalloonManager::BalloonObject::ShowItems() const
{
    const bool isPair = id.size() > 1;
    item->GetNode().SetActive(!isPair);
    for (std::size_t i = 0; i < itemGroup.size(); ++i) {
        itemGroup[i]->GetNode().SetActive(isPair);
        if (isPair)
            ShowItem(itemGroup[i], id[i]);
    }
    if (!isPair)
        ShowItem(item, id.front());
}

void HotAirBalloonManager::BalloonObject::OnClick() const
{
    CurrentUI().Get<UIHotAirBalloon>().SetItem(id);
    CurrentUI().Pop<UIHotAirBalloon>();
}

// --- Popping the small ones ---

void HotAirBalloonManager::BalloonObject::OnClickBalloon()
{
    if (balloonCount == 0)
        return;
    const int index = SmallBalloons - balloonCount--;
    balloonImgs[static_cast<std::size_t>(index)]->SetEnabled(false);
    PlayExplosion(index);
}

// The last one stays where it burst, while the balloon falls away.
void HotAirBalloonManager::BalloonObject::PlayExplosion(int index)
{
    const Ref<Node>& target = effectTarget[static_cast<std::size_t>(index)];
    const bool isLast = balloonCount == 0;
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>(
        fmt::format("Effect_BalloonExplode{}", index + 1));
    effect->SetTarget(isLast ? obj->Parent() : target.Get())
        .SetScale(EffectScale)
        .SetAudio("sound_ballonbreak");
    if (isLast)
        effect->SetPosition(target->Position());
    effect
        ->OnComplete([isLast] { isLast ? Menu().CrashBalloon() : Menu().SlowDownBalloon(); }, 0,
            [this] { return IsPlaying(); })
        .Play();
}

// --- Its flight ---

void HotAirBalloonManager::BalloonObject::SetPos(Vec3 position)
{
    if (!IsPlaying())
        return;
    obj->SetActive(true);
    obj->SetPosition(position);
}

Vec3 HotAirBalloonManager::BalloonObject::GetPos() const
{
    return obj ? obj->Position() : Vec3 {};
}

void HotAirBalloonManager::BalloonObject::Hide()
{
    if (!obj)
        return;
    Menu().PauseBalloon();
    aniTrans->SetActive(false);
}

void HotAirBalloonManager::BalloonObject::Show()
{
    if (!obj)
        return;
    Menu().ContinueBalloon();
    aniTrans->SetActive(true);
}

void HotAirBalloonManager::BalloonObject::Vanish()
{
    playing = false;
    if (obj)
        obj->SetActive(false);
}
