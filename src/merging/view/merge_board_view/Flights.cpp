/*
 * Shows items that are merged, produced, given as a reward or collected. For an arrival the target
 * cell is refreshed first, so that its block exists, and this block then flies from the source to
 * its own cell. PlayCollect sends a separate object with the item's picture instead. Methods that
 * take a completion callback also call it when they return early, so a caller waiting for the end
 * is not left hanging.
 */
#include "engine/device/Device.h"
#include "engine/draw/SpriteRenderer.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/State.h"
#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"
#include "merging/view/BlockView.h"
#include "merging/view/GridView.h"
#include "merging/view/MergeBoardView.h"
#include "ui/AgileManager.h"

#include <algorithm>

void MergeBoardView::MergeItem(Position cell, const BoardItem& merged)
{
    constexpr int HighestMergeSound = 7;
    // RefreshItem reads the saved item, so the board must already hold the merged one in this
    // cell.
    RefreshItem(cell);
    if (BlockView* block = GetBoardBlock(cell))
        block->PlayMergeSuccess("Effect_MergeBlock_Show");
    const bool isTop = merged.mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(merged.groupId);
    // The number follows the level up to the highest sound: level 3 plays sound_merge3, level 9
    // plays sound_merge7. The top level of a group has its own sound, whatever its number.
    GameAudioManager::PlaySound(isTop
            ? "sound_mergemax"
            : "sound_merge" + std::to_string(std::min(merged.mergeLevel, HighestMergeSound)));
    Haptics::Selection();
}

void MergeBoardView::MergeReward(Position from, Position to)
{
    RefreshItem(to);
    if (BlockView* block = GetBoardBlock(to))
        block->MoveFromTo(GetFloorPos(from), GetFloorPos(to));
}

void MergeBoardView::RefreshProduce(Position producer, Position to, Action onFlyComplete)
{
    if (BlockView* block = GetBoardBlock(producer)) {
        block->Refresh();
        block->PlayAnimation("Ani_ContainerClick");
        Haptics::LightImpact();
    }
    RefreshItem(to);
    BlockView* made = GetBoardBlock(to);
    const auto source = Board().ProducerAt(producer);
    if (!made || !source)
        return onFlyComplete();

    // A boosted item starts as it would have been, and grows on its way.
    const bool isBoosted = Board().IsBoosted(*source);
    if (isBoosted)
        made->RefreshItem(true);
    GameAudioManager::PlaySound(isBoosted ? "sound_energyboostdrop" : "sound_create");
    // The hat's trail goes before the boosted one. BlockView chooses the landing effect by the
    // trail's name, so a boosted item from the hat lands with the plain one. An empty name means a
    // flight without a trail.
    const char* trail = source->groupId == ItemGroup::MagicHat ? "Effect_TailMagichat"
        : isBoosted                                            ? "Effect_TailViolet"
                                                               : "";
    made->MoveFromTo(GetFloorPos(producer), GetFloorPos(to), WhileAlive([this, to, isBoosted, onFlyComplete] {
        // The block is looked up again, as the item may have left the cell since the start.
        // onFlyComplete runs even then.
        if (BlockView* landed = GetBoardBlock(to); landed && isBoosted)
            landed->PlayEffect("Effect_Doubleup", true);
        onFlyComplete();
    }),
        WhileAlive([this, to] {
            // This comes while the block is still in the air and ends the look that
            // RefreshItem(true) gave a boosted item. It runs for plain items too.
            if (BlockView* landing = GetBoardBlock(to))
                landing->RefreshItem(false);
        }),
        trail);
}

void MergeBoardView::PlayCollectResEffect(
    Position from, ::MergeReward::RewardType type, int count, Action onAllComplete)
{
    Node* floor = OpenFloor(from);
    if (!floor)
        return onAllComplete();
    // The counters outlive the board.
    Board().Screen().PlayCollectEffect(floor, type, count, WhileAlive(std::move(onAllComplete)), from.y);
}

void MergeBoardView::PlayCollect(Position from, Vec3 to, Action onComplete)
{
    // The picture comes from the item saved in the cell, so this must be called before the item is
    // taken off the board.
    const auto item = Board().GetMergeItem(from);
    Node* flying = CurrentPool().CreatePrefab("Effect_CollectFly");
    if (!flying || !item)
        return onComplete();
    AppExtensions::SetSprite(AppExtensions::FindComponent<SpriteRenderer>(flying, "Ani/GameElem"),
        MergeDataManager::Instance()->GetItemIcon(item->Id()));
    AgileManager::Mode1("CollectElement")
        .Object(flying)
        .MoveFromTo(GetGridPos(from), to)
        .SetTimeScale(0.5f)
        .OnAllComplete(WhileAlive(std::move(onComplete)))
        .Play();
}
