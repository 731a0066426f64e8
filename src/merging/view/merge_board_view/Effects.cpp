/*
 * Plays the sounds, tips and effects that go with a change on the board. PlayEffect puts an effect
 * on the cell's floor, so it needs no block. PlayBlockEffect puts it on the block itself and
 * changes the block's sorting order for as long as it lasts. Callbacks look the block up again by
 * its cell, since the cell may be empty or hold another block by then.
 */
#include "engine/core/Clock.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/EffectManager.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "framework/ParticleEffect.h"
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "merging/view/MergeBoardView.h"

using BlockOrder = BlockView::BlockOrder;

namespace {
constexpr double ShortestTipGap = 0.5;

// An effect is over that had the block before or behind it.
void PutAmongOthers(BlockView* block)
{
    // A moving block is left out, since its slide or landing settles the order at its own end.
    if (block && !block->IsMoving())
        block->SetSortingOrder(BlockOrder::Normal);
}
}

// --- Changes of state ---

void MergeBoardView::PlayContainerCdStart(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayContainerCdStart();
    GameAudioManager::PlaySound("sound_entercd");
}

void MergeBoardView::PlayContainerCdEnd(Position cell)
{
    constexpr float RechargedDelay = 1.25f; // when the dial has gone
    if (BlockView* block = OpenBlock(cell))
        block->PlayContainerCdEnd();
    PlayEffect("Effect_ContainerToGenerate", cell, OneVec, RechargedDelay);
    GameAudioManager::PlaySound("sound_cdfinish");
}

void MergeBoardView::PlayGiftOpenEnd(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayGiftOpenEnd();
    GameAudioManager::PlaySound("sound_cdfinish");
}

// --- Tips ---

void MergeBoardView::ShowTips(const std::string& textKey)
{
    Board().Screen().ShowTextTips(LocalizationManager::GetLocalizationStr(textKey));
}

void MergeBoardView::ShowBlockTips(
    const std::string& icon, Position cell, const std::string& blockAnimation, const std::string& sound)
{
    // A tip that comes too soon is dropped whole, with its animation and sound, and does not
    // extend the wait. After a tip at 10.0 seconds, one at 10.3 is dropped and one at 10.5 is
    // shown.
    if (Clock::RealTime() - lastTipTime < ShortestTipGap)
        return;
    lastTipTime = Clock::RealTime();
    if (BlockView* block = GetBoardBlock(cell); block && !blockAnimation.empty())
        block->PlayAnimation(blockAnimation);
    if (!sound.empty())
        GameAudioManager::PlaySound(sound);
    // The tip hangs on the panel and not on the block, so it needs the cell's position, and it
    // stays there if the block moves or goes.
    ShowImgTips(icon, OpenFace().blockPanel, GetGridPos(cell));
}

void MergeBoardView::ShowImgTips(const std::string& icon, Node* on, std::optional<Vec3> at)
{
    const auto tip = EffectManager::Instance()->CreateEffect<ParticleEffect>("Effect_BlockText");
    if (!tip->EffectObj())
        return;
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(tip->EffectObj(), "Icon"), icon);
    tip->SetTarget(on).SetScale(MergeBoard::BLOCK_SCALE);
    if (at)
        tip->SetPosition(*at);
    tip->Play();
}

// --- Effects ---

// Gifts and producers name an effect by their picture; those without one of their own break like the others.
void MergeBoardView::PlayEffect(const std::string& effect, Position cell, Vec3 scale, float delay)
{
    // A cell outside the grid or without a floor gets no effect, and the caller is not told.
    Node* floor = OpenFloor(cell);
    if (!floor)
        return;
    const bool isKnown = AssetSource::Current().FindTemplate(effect);
    const auto made
        = EffectManager::Instance()->CreateEffect<ParticleEffect>(isKnown ? effect : "Effect_Break");
    if (made->EffectObj())
        made->SetTarget(floor).SetScale(scale).SetDelay(delay).Play();
}

void MergeBoardView::PlayBlockEffect(
    Position cell, const std::string& effect, bool aboveBlock, bool animationEffect, Action onComplete)
{
    BlockView* block = OpenBlock(cell);
    if (!block)
        return;
    // It is the block's order that changes, not the effect's: to have the effect above, the block
    // goes to Low, and to have it behind, the block goes to High.
    block->SetSortingOrder(aboveBlock ? BlockOrder::Low : BlockOrder::High);
    // The block's PlayEffect asks whether the effect is a particle one, hence the negation. An
    // endless effect never calls back, so the block keeps its changed order, and onComplete stays
    // uncalled, until HideBlockEffect or another effect steps in. HideBlockEffect restores the
    // order but does not call onComplete.
    block->PlayEffect(effect, !animationEffect, WhileAlive([this, cell, onComplete] {
        PutAmongOthers(OpenBlock(cell));
        onComplete();
    }));
}

void MergeBoardView::HideBlockEffect(Position cell)
{
    if (BlockView* block = OpenBlock(cell)) {
        block->StopEffect();
        PutAmongOthers(block);
    }
}

void MergeBoardView::PlayContainerHelp(Position cell, bool loop)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayHelpContainer(loop);
}

void MergeBoardView::StopBlockAgile(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->StopAgile();
}

void MergeBoardView::PlayBlockClickAnim(Position cell)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayClickAnimation();
}

void MergeBoardView::PlayBlockAnimation(Position cell, const std::string& name)
{
    if (BlockView* block = OpenBlock(cell))
        block->PlayAnimation(name);
}

// Producers that have something to give sparkle and hop now and then.
void MergeBoardView::PlayContainerIdleEffect()
{
    for (const Position cell : board.blocks.Cells()) {
        BlockView* block = GetBoardBlock(cell);
        // Blocks on the move are passed over, and get their turn when a later call finds them at
        // rest.
        if (block && !block->IsMoving() && block->NeedsContainerIdle())
            block->PlayContainerIdle(Board().ProducerAt(cell));
    }
}
