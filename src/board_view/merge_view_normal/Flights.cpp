#include "board/GameUtils.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_view/BlockView.h"
#include "board_view/GridView.h"
#include "board_view/MergeViewNormal.h"
#include "engine/device/Device.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/State.h"
#include "ui/AgileManager.h"

#include <algorithm>

static constexpr int MagicHatGroup = 53;

void MergeViewNormal::MergeItem(Position cell, const UserMergeData::MergeItem& merged)
{
    constexpr int HighestMergeSound = 7;
    RefreshItem(cell);
    if (BlockView* block = GetBoardBlock(cell))
        block->PlayMergeSuccess("Effect_MergeBlock_Show");
    const bool isTop = merged.mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(merged.groupId);
    GameAudioManager::PlaySound(isTop
            ? "sound_mergemax"
            : "sound_merge" + std::to_string(std::min(merged.mergeLevel, HighestMergeSound)));
    Haptics::Selection();
}

void MergeViewNormal::MergeReward(Position from, Position to)
{
    RefreshItem(to);
    if (BlockView* block = GetBoardBlock(to))
        block->MoveFromTo(GetFloorPos(from), GetFloorPos(to));
}

// A basket gives what the producer that it shows gives.
UserMergeData::MergeItemPtr MergeViewNormal::ProducingItem(Position producer) const
{
    const MergeLogic& rules = *MergeLogic::Instance();
    const auto item = rules.GetAreaItem(producer);
    if (!item || item->GetMergeItemType() != UserMergeData::MergeItemType::ContainerBag)
        return item;
    auto* basket = rules.userMergeData->GetContainerBag(item->containerBagGroupId);
    return basket ? basket->GetItem() : item;
}

void MergeViewNormal::RefreshProduce(Position producer, Position to, Action onFlyComplete)
{
    if (BlockView* block = GetBoardBlock(producer)) {
        block->Refresh();
        block->PlayAnimation("Ani_ContainerClick");
        Haptics::LightImpact();
    }
    RefreshItem(to);
    BlockView* made = GetBoardBlock(to);
    const auto source = ProducingItem(producer);
    if (!made || !source)
        return onFlyComplete();

    // A boosted item starts as it would have been, and grows on its way.
    const bool isBoosted
        = MergeLogic::Instance()->IsBoosterMode() && GameUtils::IsBaseContainer(source->groupId);
    if (isBoosted)
        made->RefreshItem(true);
    GameAudioManager::PlaySound(isBoosted ? "sound_energyboostdrop" : "sound_create");
    const char* trail = source->groupId == MagicHatGroup ? "Effect_TailMagichat"
        : isBoosted                                      ? "Effect_TailViolet"
                                                         : "";
    made->MoveFromTo(GetFloorPos(producer), GetFloorPos(to), WhileAlive([this, to, isBoosted, onFlyComplete] {
        if (BlockView* landed = GetBoardBlock(to); landed && isBoosted)
            landed->PlayEffect("Effect_Doubleup", true);
        onFlyComplete();
    }),
        WhileAlive([this, to] {
            if (BlockView* landing = GetBoardBlock(to))
                landing->RefreshItem(false);
        }),
        trail);
}

void MergeViewNormal::AddItemToMergeArea(int mergeId, Position to)
{
    MergeLogic::Instance()->mergeScreen->OnAddRewardToMergeArea(
        mergeId, GetGridPos(to), WhileAlive([this, to] {
            RefreshItem(to);
            if (BlockView* block = GetBoardBlock(to))
                block->PlayLandingEffect("Effect_TouchdownPar", "sound_bufferdrop");
        }));
}

void MergeViewNormal::PlayCollectResEffect(
    Position from, ::MergeReward::RewardType type, int count, Action onAllComplete)
{
    Node* floor = OpenFloor(from);
    if (!floor)
        return onAllComplete();
    MergeScreen& screen = *MergeLogic::Instance()->mergeScreen;
    if (type == ::MergeReward::RewardType::BP)
        screen.OnCollectBP(floors[from]->GetTrans(), from);
    else
        screen.PlayCollectEffect(floor, type, count, std::move(onAllComplete), from.y);
}

void MergeViewNormal::PlayCollect(
    int collectIndex, const MergeTask::TaskItem& order, Position from, Action onComplete, bool fromBag)
{
    MergeScreen& screen = *MergeLogic::Instance()->mergeScreen;
    Node* flying = CurrentPool().CreatePrefab("Effect_CollectFly");
    if (!flying)
        return onComplete();
    const int mergeId = order.collects.at(static_cast<std::size_t>(collectIndex)).mergeId;
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(flying, "Ani/GameElem"),
        MergeDataManager::Instance()->GetItemIcon(mergeId));
    const Node* bagButton = fromBag ? screen.BagButton() : nullptr;
    if (fromBag)
        screen.OnPushToBag();
    AgileManager::Mode1("CollectElement")
        .Object(flying)
        .MoveFromTo(bagButton ? bagButton->Position() : GetGridPos(from),
            screen.GetCollectPosition(order, collectIndex))
        .SetTimeScale(0.5f)
        .OnAllComplete(WhileAlive([order, onComplete] {
            MergeLogic::Instance()->mergeScreen->OnCollectFlyEnd(order);
            onComplete();
        }))
        .Play();
}
