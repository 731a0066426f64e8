#include "engine/animation/Clip.h"
#include "engine/draw/SpriteRenderer.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/view/BlockView.h"
#include "ui/AgileManager.h"
#include "ui/UIAgileObject.h"

void BlockView::PlayAnimation(std::string_view clip)
{
    animation->SetEnabled(true);
    animation->Stop();
    ResetBaseObject(); // the last one may have been cut short
    animation->Play(clip);
}

void BlockView::PlayIdleAnimation()
{
    if (idleAnimName.empty() || isHeld)
        return;
    animation->SetEnabled(true);
    animation->Play(idleAnimName); // goes on when it plays already
}

void BlockView::StopAgile()
{
    agileObj->Stop();
    Reset();
}

void BlockView::PopUp()
{
    agileObj->Stop();
    agileObj->GetNode().SetLocalScale(1);
    agileObj->Play("MergeAnim");
}

void BlockView::PlayMergeSuccess(const std::string& effectName)
{
    PopUp();
    SetSortingOrder(BlockOrder::Normal);
    PlayEffect(effectName, true);
}

// --- Changes of state ---

void BlockView::PlayStateEffect(const std::string& name, void (BlockView::*andThen)())
{
    cd.bg->GetNode().SetActive(false);
    PlayEffect(name, false, [self = Ref<BlockView>(this), item = mergeItem, andThen] {
        if (self && item && self->mergeItem == item)
            (self->*andThen)();
    });
}

void BlockView::PlayContainerCdStart()
{
    PlayStateEffect("Effect_ContainerCdStart", &BlockView::RefreshAll);
}

void BlockView::PlayContainerCdEnd()
{
    PlayStateEffect("Effect_ContainerCdEnd", &BlockView::ShowRecharged);
}

void BlockView::ShowRecharged()
{
    Refresh();
    PlayAnimation("ContainerToGenerate");
}

void BlockView::PlayGiftOpenEnd()
{
    PlayStateEffect("Effect_ContainerCdEnd", &BlockView::ShowOpened);
}

void BlockView::ShowOpened()
{
    Refresh();
    PopUp();
    PlayEffect("Effect_ContainerToGenerate", true, [self = Ref<BlockView>(this)] {
        if (self)
            self->Refresh();
    });
}

void BlockView::PlayChangeContainerBagItem()
{
    constexpr float GatheredSeconds = 0.3f;
    AgileManager::Mode2("Container_gather", &agileObj->GetNode())
        .TimeAction(GatheredSeconds,
            [self = Ref<BlockView>(this)](Node*) {
                if (self)
                    self->RefreshItem(false);
            })
        .Play();
}

// --- Hints ---

void BlockView::PlayContainerIdle(const ItemPtr& producing)
{
    if (producing && !effect) {
        const bool isBoosted = board.IsBoosted(*producing);
        PlayEffect(isBoosted                        ? "Effect_LightningTipPurple"
                : producing->refillProducts.empty() ? "Effect_LightningTip"
                                                    : "Effect_LightningTipGreen",
            true);
    }
    if (!animation->IsPlaying())
        PlayAnimation(producing ? "ContainerIdle" : "Ani_Container_Tips");
}

void BlockView::PlayHelp(Vec3 from, Vec3 to, Action onComplete)
{
    if (IsMoving()) {
        onComplete();
        return;
    }
    agileObj->Stop();
    agileObj->MoveFromTo(from, to).OnAllComplete([self = Ref<BlockView>(this), onComplete] {
        onComplete();
        if (self)
            self->PlayIdleAnimation();
    });
    agileObj->Play("Help");
}

void BlockView::PlayHelpContainer(bool loop)
{
    if (IsMoving())
        return;
    agileObj->Stop();
    if (!loop)
        agileObj->OnAllComplete([self = Ref<BlockView>(this)] {
            if (self)
                self->Refresh();
        });
    agileObj->Play(loop ? "HelpContainerLoop" : "HelpContainer");
}

// --- A tap ---

void BlockView::PlayClickAnimation()
{
    if (!specialIcon || !mergeItem)
        return PlayAnimation("Ani_ItemClick");
    const char* special
        = mergeItem->groupId == ItemGroup::Scissors ? "Scissors_Click" : "InfiniteEnergy_Click";
    specialIcon->SetActive(true);
    icon->SetEnabled(false);
    AgileManager::Mode2(special, specialIcon)
        .EnableRepeat()
        .OnAllComplete([self = Ref<BlockView>(this), item = mergeItem] {
            if (self && self->mergeItem == item)
                self->Refresh();
        })
        .Play();
}
