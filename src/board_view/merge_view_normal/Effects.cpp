#include "board/GameUtils.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_view/BagGridView.h"
#include "board_view/BlockView.h"
#include "board_view/MergeViewNormal.h"
#include "engine/core/Clock.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "framework/ParticleEffect.h"

using BlockOrder = BlockView::BlockOrder;

namespace {
constexpr float ToastSeconds = 2;
constexpr double ShortestTipGap = 0.5;

// An effect is over that had the block before or behind it.
void PutAmongOthers(BlockView* block)
{
    if (block && !block->IsMoving())
        block->SetSortingOrder(BlockOrder::Normal);
}

std::shared_ptr<ParticleEffect> MakePictureTip(const std::string& icon)
{
    auto tip = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_BlockText");
    if (!tip->EffectObj())
        return nullptr;
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(tip->EffectObj(), "Icon"), icon);
    return tip;
}
}

// --- Changes of state ---

void MergeViewNormal::PlayContainerCdStart(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayContainerCdStart();
    GameAudioManager::PlaySound("sound_entercd");
}

void MergeViewNormal::PlayContainerCdEnd(Position cell)
{
    constexpr float RechargedDelay = 1.25f; // when the dial has gone
    if (BlockView* block = OpenBlock(cell))
        block->PlayContainerCdEnd();
    PlayEffect("Effect_ContainerToGenerate", cell, OneVec, RechargedDelay);
    GameAudioManager::PlaySound("sound_cdfinish");
}

void MergeViewNormal::PlayGiftOpenEnd(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayGiftOpenEnd();
    GameAudioManager::PlaySound("sound_cdfinish");
}

void MergeViewNormal::PlayUnlockBag(Position cell, bool success)
{
    if (BagGridView* floor = GetBagGridView(cell))
        success ? floor->PlayUnlockAnim() : floor->PlayLockShake();
}

// --- Tips ---

void MergeViewNormal::ShowTips(const std::string& textKey)
{
    MergeLogic::Instance()->mergeScreen->ShowTextTips(
        LocalizationManager::GetLocalizationStr(textKey), ToastSeconds);
}

void MergeViewNormal::ShowBlockTips(
    const std::string& icon, Position cell, const std::string& blockAnimation, const std::string& sound)
{
    if (Clock::RealTime() - lastTipTime < ShortestTipGap)
        return;
    lastTipTime = Clock::RealTime();
    if (BlockView* block = GetBoardBlock(cell); block && !blockAnimation.empty())
        block->PlayAnimation(blockAnimation);
    if (!sound.empty())
        GameAudioManager::PlaySound(sound);
    if (const auto tip = MakePictureTip(icon))
        tip->SetTarget(OpenArea().blockPanel)
            .SetScale(MergeLogic::BLOCK_SCALE)
            .SetPosition(GetGridPos(cell))
            .Play();
}

void MergeViewNormal::OnPushToBag(bool success, Position to)
{
    MergeScreen& screen = *MergeLogic::Instance()->mergeScreen;
    if (success) {
        screen.OnPushToBag();
        if (BlockView* block = OpenBlock(to))
            block->SetLayer(Layer::Game);
        return OnAreaNotFull();
    }
    screen.OnBagFull();
    Node* button = screen.BagButton();
    if (!button || !MergeLogic::Instance()->IsBagUnlock())
        return;
    if (const auto tip = MakePictureTip("tip_boardisfull"))
        tip->SetTarget(button).SetScale(MergeLogic::BLOCK_SCALE).Play();
}

// --- Effects ---

// Gifts and producers name an effect by their picture; those without one of their own break like the others.
void MergeViewNormal::PlayEffect(const std::string& effect, Position cell, Vec3 scale, float delay)
{
    Node* floor = OpenFloor(cell);
    if (!floor)
        return;
    const bool isKnown = AssetSource::Current().FindTemplate(effect);
    const auto made
        = EffectManager::Instance()->CreateEffect<ParticleEffect>(isKnown ? effect : "Effect_Break");
    if (made->EffectObj())
        made->SetTarget(floor).SetScale(scale).SetDelay(delay).Play();
}

void MergeViewNormal::PlayBlockEffect(
    Position cell, const std::string& effect, bool aboveBlock, bool animationEffect, Action onComplete)
{
    BlockView* block = OpenBlock(cell);
    if (!block)
        return;
    block->SetSortingOrder(aboveBlock ? BlockOrder::Low : BlockOrder::High);
    block->PlayEffect(effect, !animationEffect, WhileAlive([this, cell, onComplete] {
        PutAmongOthers(OpenBlock(cell));
        onComplete();
    }));
}

void MergeViewNormal::HideBlockEffect(Position cell)
{
    if (BlockView* block = OpenBlock(cell)) {
        block->StopEffect();
        PutAmongOthers(block);
    }
}

void MergeViewNormal::PlayContainerHelp(Position cell, bool loop)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayHelpContainer(loop);
}

void MergeViewNormal::StopBlockAgile(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->StopAgile();
}

void MergeViewNormal::PlayBlockClickAnim(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayClickAnimation();
}

void MergeViewNormal::PlayBlockAnimation(Position cell, const std::string& name)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayAnimation(name);
}

void MergeViewNormal::PlayChangeContainerBagItem(Position cell)
{
    if (BlockView* block = OpenBlock(cell)) {
        block->StopAgile();
        block->PlayChangeContainerBagItem();
    }
}

// Producers that have something to give sparkle and hop now and then.
void MergeViewNormal::PlayContainerIdleEffect()
{
    for (const Position cell : BoardCells) {
        BlockView* block = GetBoardBlock(cell);
        if (block && !block->IsMoving() && block->NeedsContainerIdle())
            block->PlayContainerIdle(ProducingItem(cell));
    }
}

// --- Others hear of it ---

void MergeViewNormal::RefreshRewardItems()
{
    MergeLogic::Instance()->mergeScreen->RefreshGiftBtn();
}

void MergeViewNormal::OnItemCountChange()
{
    MergeLogic::Instance()->mergeScreen->TrySortFinishedItem();
}

void MergeViewNormal::OnAreaFull()
{
    MergeLogic::Instance()->mergeScreen->OnAreaFull();
}

void MergeViewNormal::OnAreaNotFull()
{
    MergeLogic::Instance()->mergeScreen->OnAreaNotFull();
}
