#include "engine/animation/Clip.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/ParticleEffect.h"
#include "framework/State.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"
#include "merging/view/BlockView.h"

using LockType = BoardItem::LockType;
using ItemType = BoardItem::MergeItemType;

namespace {
// Below the item's picture, and in front of its lock.
constexpr auto BehindItem = BlockView::BlockOrder::Low;
constexpr auto InFrontOfLock = BlockView::BlockOrder::High;
constexpr Vec3 EnergyPlace { 0.45f, 0.3f, 0 };
}

void BlockView::Refresh(bool beforeBooster)
{
    if (!mergeItem)
        return;
    Reset();
    RefreshBg();
    RefreshItem(beforeBooster);
}

void BlockView::Reset()
{
    ResetBaseObject();
    needPlayContainerIdle = false;
    idleAnimName.clear();
    animation->Stop();
    ReturnSpecialIcon();
    for (EffectPtr* which : { &effect, &idleEffect, &weakLockEffect })
        End(*which);
    // What flies or is in the player's hand stays in front.
    if (IsMoving())
        return;
    SetLayer(Layer::Game);
    SetSortingOrder(BlockOrder::Normal);
    SetEffectOrder(BlockOrder::Normal);
}

// A flight goes on from where it is.
void BlockView::ResetBaseObject()
{
    Node& body = animation->GetNode();
    if (!isFlying) {
        body.SetLocalScale(1);
        body.SetLocalPosition({});
        body.SetLocalEulerAngles({});
    }
    icon->GetNode().SetLocalPosition({});
    icon->GetNode().SetLocalScale(1);
    energy->GetNode().SetLocalScale(1);
    energy->GetNode().SetLocalPosition(EnergyPlace);
    bg->GetNode().SetLocalScale(1);
    icon->SetAlpha(1);
    bg->SetAlpha(1);
}

void BlockView::ReturnSpecialIcon()
{
    if (specialIcon)
        CurrentPool().BackToPool(specialIcon);
    specialIcon = nullptr;
    icon->SetEnabled(true);
}

void BlockView::SetAlpha(float alpha)
{
    alphaGroup->SetAlpha(alpha);
}

// --- Background ---

void BlockView::RefreshBg()
{
    if (!mergeItem)
        return;
    finishIcon->SetActive(false);
    SetBgColor(ChooseBg());
    ShowWeakLock();
    PlayIdleAnimation();
}

BlockView::BgColor BlockView::ChooseBg()
{
    const auto& item = *mergeItem;
    const LockType lock = item.GetLockType();
    if (item.rewardFromId > 0 || lock == LockType::Lock || lock == LockType::EmptyGrid)
        return BgColor::None;
    if (item.GetMergeItemType() == ItemType::ContainerBag)
        return ChooseBasketBg();

    const auto& items = *MergeDataManager::Instance();
    const auto* producer = items.GetContainerConfig(item.groupId, item.mergeLevel);
    if (producer && producer->times > 0) {
        needPlayContainerIdle |= item.HasCharge();
        return board.CanUnlockGrid(item.Id()) ? BgColor::Blue
            : board.HasBasketPartner(item)    ? BgColor::Orange
                                              : BgColor::None;
    }
    if (item.autoContainerTimes >= 1) {
        idleAnimName = "ContainerIdleLoop";
        return BgColor::Pink;
    }
    if (item.autoContainerCd > 0)
        return BgColor::None;
    if (!item.products.empty() && items.GetGiftConfig(item.groupId, item.mergeLevel)) {
        if (!item.giftLock && item.giftCd == 0) {
            SetEffectOrder(BehindItem);
            PlayIdleEffect("Effect_Emphasis_1");
        }
        return BgColor::None;
    }
    if (item.rewardCd > 0)
        return BgColor::None;

    const bool isWanted = lock == LockType::Normal && board.CanCollect(item.Id());
    finishIcon->SetActive(isWanted);
    if (isWanted && board.CanFinishTask(item.Id()))
        return BgColor::Green;
    if (board.CanUnlockGrid(item.Id()))
        return BgColor::Blue;
    return !isWanted && board.HasBasketPartner(item) ? BgColor::Orange : BgColor::None;
}

BlockView::BgColor BlockView::ChooseBasketBg()
{
    const ItemPtr shown = board.ProducerOf(mergeItem);
    needPlayContainerIdle |= !shown || shown->HasCharge();
    return board.HasBasketPartner(*mergeItem) ? BgColor::Orange : BgColor::None;
}

// A weakly locked item that can be freed now glows in place of its cobweb.
void BlockView::ShowWeakLock()
{
    const bool isWeak = mergeItem->GetLockType() == LockType::WeakLock;
    const bool canBeFreed = isWeak && currentColor == BgColor::Blue;
    if (isWeak)
        fg->GetNode().SetActive(!canBeFreed);
    if (!canBeFreed)
        return End(weakLockEffect);
    SetEffectOrder(InFrontOfLock);
    if (!weakLockEffect)
        weakLockEffect = StartEffect<ParticleEffect>("Effect_GridLockBlue");
}

std::string_view BlockView::GetBgImgString(BgColor color)
{
    switch (color) {
    case BgColor::Orange:
        return "grid_floor_orange";
    case BgColor::Green:
        return "grid_floor_green";
    case BgColor::Pink:
        return "grid_floor_pink";
    case BgColor::Blue:
        return "grid_floor_blue";
    default:
        return {};
    }
}

void BlockView::SetBgColor(BgColor color)
{
    currentColor = color;
    if (color != BgColor::None)
        AppExtensions::SetSprite(bg, GetBgImgString(color));
    ShowBg();
}

// It lies in the cell and stays empty until the item is there.
void BlockView::ShowBg()
{
    bg->GetNode().SetActive(currentColor != BgColor::None && !IsMoving());
}
