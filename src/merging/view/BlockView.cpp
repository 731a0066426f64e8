/*
 * Handles one pooled copy of the MergeBlock template, the picture of an item on the board. The
 * constructor takes a node from the pool and looks up its parts, Enable hangs it under a parent,
 * Disable strips it of its item, and the destructor gives the node back. Since the pool hands the
 * same node out again, whatever is changed on it has to be undone in Disable or the destructor.
 * Sorting orders set by the tutorial hold until a caller passes endFtue.
 */
#include "merging/view/BlockView.h"

#include "engine/animation/Clip.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "framework/State.h"
#include "merging/MergeBoard.h"
#include "ui/GreyGroups.h"
#include "ui/UIAgileObject.h"

#include <stdexcept>

namespace {
constexpr int EffectsAbove = 2; // the order of a block's effects over its own

// A group that the tutorial holds in front moves only for whoever ends that.
void SetOrder(SortingGroup& group, int order, int heldOrder, bool endFtue)
{
    // A group that is at heldOrder ignores other orders until endFtue is true.
    if (endFtue || group.SortingOrder() != heldOrder)
        group.SetSortingOrder(order);
}
}

BlockView::BlockView(const MergeBoard& itsBoard, Node* parent)
    : board(itsBoard)
    , transform(CurrentPool().CreatePrefab("MergeBlock", parent))
{
    if (!transform)
        throw std::runtime_error("A board needs the template MergeBlock");
    transform->SetLocalScale(MergeBoard::BLOCK_SCALE);
    FindParts();
}

BlockView::~BlockView()
{
    EndLife();
    // The node may have gone with its scene, and then there is nothing to reset or hand back.
    if (!transform)
        return;
    Disable();
    progress->SetSize(progressSize); // the next one takes it for the full bar
    CurrentPool().BackToPool(transform);
}

// Answers the node itself when T is Node, otherwise the component of type T on it. A missing part
// throws with its name, so the pointers that FindParts stores are never null when construction
// succeeds.
template <class T> T* BlockView::Find(std::string_view part) const
{
    T* found = nullptr;
    Node* node = transform->FindDeep(part);
    if constexpr (std::is_same_v<T, Node>)
        found = node;
    else if (node)
        found = node->Get<T>();
    if (!found)
        throw std::runtime_error("The template MergeBlock lacks " + std::string(part));
    return found;
}

BlockView::Dial BlockView::FindDial(
    std::string_view bgName, std::string_view iconName, std::string_view arrowName) const
{
    return { Find<SpriteRenderer>(bgName), Find<SpriteRenderer>(iconName), Find<Node>(arrowName) };
}

void BlockView::FindParts()
{
    effectParent = Find<Node>("G-VFX");
    effectSortingGroup = Find<SortingGroup>("G-VFX");
    imgSortingGroup = Find<SortingGroup>("G-PIC");
    alphaGroup = Find<AlphaGroup>("G-PIC");
    animation = Find<ClipPlayer>("Ani");
    agileObj = Find<UIAgileObject>("Ani");
    agileObj->EnableRepeat();

    shadow = Find<Node>("Shadow");
    bg = Find<SpriteRenderer>("Bg");
    icon = Find<SpriteRenderer>("Icon");
    iconColors = Find<GreySpriteGroup>("Icon");
    fg = Find<SpriteRenderer>("Fg");
    energy = Find<SpriteRenderer>("Energy");
    bubble = Find<SpriteRenderer>("Bubble");
    cd = FindDial("CdBg", "CdIcon", "CdArrow");
    autoCd = FindDial("AutoCdBg", "AutoCdIcon", "AutoCdArrow");
    lockIcon = Find<Node>("LockIcon");
    finishIcon = Find<Node>("FinishIcon");
    maxIcon = Find<Node>("MaxIcon");
    countdown = Find<Text>("Countdown");
    progressBg = Find<Node>("ProgressBar");
    progress = Find<SpriteRenderer>("Progress");
    // Read while the bar still has the template's full size; the destructor puts it back.
    progressSize = progress->Size();

    hatProgress = Find<Node>("HatProgress");
    // The parts are numbered from 0, so the first is HatProgress_0, and the template needs one for
    // each slot of the array.
    for (std::size_t i = 0; i < hatProgressItems.size(); ++i)
        hatProgressItems[i] = Find<Node>("HatProgress_" + std::to_string(i));
    hatTimeBg = Find<Node>("HatTimeBg");
    hatCountDown = Find<Text>("Countdown_1");
    basketFront = Find<SpriteRenderer>("BasketFront");
    basketInside = Find<SpriteRenderer>("BasketInside");
    basketInsideColors = Find<GreySpriteGroup>("BasketInside");
    basketArrow = Find<SpriteRenderer>("BasketArrow");
    basketInsideAlpha = Find<SpriteRenderer>("BasketInsideAlpha");
    basketInsideSmall = Find<SpriteRenderer>("BasketInsideSmall");
    basketIcon = Find<SpriteRenderer>("BasketIcon");
}

void BlockView::Enable(Node* parent)
{
    transform->SetParentKeepingLocal(parent);
    transform->SetActive(true);
}

void BlockView::Disable()
{
    // The view's own fields are cleared first, as that must happen even when the node is gone.
    mergeItem = nullptr;
    isHeld = isFlying = false;
    if (!transform)
        return; // the game ends, and its scene went first
    // Before the resets below, which a tween still running could otherwise overwrite.
    Tweens::KillAllOf(transform);
    animation->Stop();
    ReturnSpecialIcon();
    for (EffectPtr* which : { &effect, &idleEffect, &weakLockEffect, &trail })
        End(*which);
    // Others that are still running there would go on with the next item.
    for (const auto& child : effectParent->Children())
        child->SetActive(false);
    transform->SetActive(false); // ends its UI animation
    ResetBaseObject();
    SetAlpha(1);
    shadow->SetActive(false);
    Node& pictures = imgSortingGroup->GetNode();
    // The pictures' node has tweens of its own, which those killed on the transform don't include.
    // They have to stop before scale and place are set back.
    Tweens::KillAllOf(&pictures);
    pictures.SetLocalScale(1);
    pictures.SetLocalPosition({});
}

void BlockView::SetPosition(Vec3 place)
{
    // A move still under way would carry the block off again from its new place.
    Tweens::KillAllOf(transform);
    transform->SetLocalPosition(place);
}

void BlockView::SetLayer(Layer layer)
{
    transform->SetLayer(layer);
}

void BlockView::SetSortingOrder(BlockOrder order, bool endFtue)
{
    SetOrder(*imgSortingGroup, static_cast<int>(order), static_cast<int>(BlockOrder::FTUE), endFtue);
    // Read back and not taken from the argument, because a group held by the tutorial may have
    // kept its order.
    const int now = imgSortingGroup->SortingOrder();
    const bool isLifted = now == static_cast<int>(BlockOrder::FTUE);
    // The background lies one below its block but no higher than just under Normal, so it stays
    // down when the block is raised. If Normal were 10, a block at 50 would have its background at
    // 9. Only a block held by the tutorial takes its background along.
    bg->SetSortingOrder((isLifted ? now : std::min(now, static_cast<int>(BlockOrder::Normal))) - 1);
}

void BlockView::SetEffectOrder(BlockOrder order, bool endFtue)
{
    // The offset is added to the held order too; otherwise a held effect group would not be
    // recognised.
    SetOrder(*effectSortingGroup, static_cast<int>(order) + EffectsAbove,
        static_cast<int>(BlockOrder::FTUE) + EffectsAbove, endFtue);
}

BlockView::BlockOrder BlockView::GetSortingOrder() const
{
    // The order in force, which differs from the one last asked for while the tutorial holds the
    // block.
    return static_cast<BlockOrder>(imgSortingGroup->SortingOrder());
}

bool BlockView::IsPlayingAnimation() const
{
    return animation->IsPlaying();
}

bool BlockView::IsVisible() const
{
    // The icon's renderer answers for the whole block.
    return icon->IsVisible();
}
