#include "board_view/merge_task/UIPiggyBankItem.h"

#include "engine/animation/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/ParticleEffect.h"
#include "shell/GlobalVars.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "shop/piggy_bank/UIPiggyBankBuy.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

namespace {
constexpr float FillDelay = 0.5f, FillSeconds = 0.2f;
constexpr Vec3 DiamondsPlace { -300, 82, 0 }, DiamondsScale { 100, 100, 1 };

const PiggyBankManager& Bank()
{
    return *PiggyBankManager::Instance();
}
bool IsFull()
{
    return Bank().CurProgress() >= 1;
}
}

UIMergeTask::UIPiggyBankItem::UIPiggyBankItem(UIMergeTask& window, Node* newSlot)
    : slot(newSlot)
    , p1(window.Find<Node>("P1", newSlot))
    , btn(window.Find<Button>("ButtonCollect", newSlot))
    , progress(window.Find<Image>("Progress", newSlot))
    , pigImg(window.Find<Image>("PigImg", newSlot))
    , progressText(window.Find<Text>("ProgressText", newSlot))
{
    window.AddClickEvent(btn, Pop);
    window.AddClickEvent(window.Find<Button>("PigImg", newSlot), Pop);
}

void UIMergeTask::UIPiggyBankItem::Pop()
{
    if (IsFull() && !Bank().IsMaxLevel())
        CurrentUI().Pop<UIPiggyBankBuy>();
    else
        CurrentUI().Pop<UIPiggyBank>();
}

void UIMergeTask::UIPiggyBankItem::Refresh()
{
    AppExtensions::SetSprite(pigImg, Bank().PigSprite());
    Tweens::KillAllOf(progress);
    ShowProgress(Bank().CurProgress());
    btn->GetNode().SetActive(IsFull());
}

void UIMergeTask::UIPiggyBankItem::ShowProgress(float share)
{
    progress->SetFillAmount(share);
    progressText->SetValue(fmt::format("{}%", static_cast<int>(share * 100)));
}

void UIMergeTask::UIPiggyBankItem::FillUp()
{
    Tweens::KillAllOf(progress);
    Tweens::Value(
        progress, [this] { return progress->FillAmount(); }, [this](float share) { ShowProgress(share); },
        Bank().CurProgress(), FillSeconds)
        .Delay(FillDelay)
        .OnComplete([this] { btn->GetNode().SetActive(IsFull() && !playingAgile); });
}

// --- Diamonds ---

bool UIMergeTask::UIPiggyBankItem::IsVisiable() const
{
    const Vec3 at = GlobalVars::cameraUI->WorldToViewport(p1->Position());
    return at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
}

void UIMergeTask::UIPiggyBankItem::PlayDiamonds(Action onComplete)
{
    const auto effect = EffectManager::Instance()->CreateEffect<ParticleEffect>(
        IsFull() ? "Effect_GMPigg_DiamondCollectFull" : "Effect_GMPigg_DiamondCollect");
    if (!effect->EffectObj())
        return onComplete();
    effect->SetTarget(slot)
        .SetLocalPosition(DiamondsPlace)
        .SetScale(DiamondsScale)
        .SetAudio("sound_piggycollect")
        .OnComplete(std::move(onComplete))
        .Play();
}

void UIMergeTask::UIPiggyBankItem::PlayEffect(Node* stage, Action putBack, Action onComplete)
{
    FillUp();
    if (playingAgile)
        return onComplete();
    if (IsVisiable())
        return PlayDiamonds(std::move(onComplete));
    playingAgile = true;
    btn->GetNode().SetActive(false); // there it would lie on that of an order
    slot->SetParentKeepingLocal(stage);
    slot->SetLocalPosition({});
    slot->SetActive(false);
    AgileManager::Mode2(IsFull() ? "PiggyGameEffect" : "PiggyGameEffectHalf", slot)
        .Delay(0.01f)
        .OnStart([this](Node*) { PlayDiamonds([] {}); })
        .OnAllComplete([this, putBack = std::move(putBack), onComplete = std::move(onComplete)] {
            playingAgile = false;
            putBack();
            onComplete();
        })
        .Play();
}
