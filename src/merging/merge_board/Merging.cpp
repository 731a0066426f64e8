/*
 * Turns two equal items into one of the next level: the item in the target cell is raised in place
 * and the one in the source cell disappears. The new level's configuration decides what the result
 * holds, and deeply locked neighbours are weakened. MergeItem checks nothing itself; both cells
 * must be filled, with equal ids below the top level, as DropOnTwin makes sure.
 */
#include "merging/GameRandom.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

static void RechargeMerged(BoardItem& merged, const BoardItem& source, const MergeData::ContainerItem& config)
{
    // emptyInit comes first: such a producer starts out cooling down, whatever its other settings
    // are.
    if (config.emptyInit) {
        merged.StartCoolDowns(config);
        if (config.isAuto)
            merged.StartAutoStock(config);
    } else if (config.isAuto) {
        // Starts with a full stock, and 0 means that no refill is running.
        merged.autoContainerCd = 0;
        merged.autoContainerTimes = config.autoTimes;
    } else if (config.overType != MergeData::ContainerItem::OverType::CD)
        merged.products = MergeDataManager::Instance()->GetContainerProducts(config, config.times);
    else
        merged.ChargeAfterMerge(source, config);
}

void MergeBoard::MergeItem(Position from, Position to, bool needReduceCount)
{
    const ItemPtr source = GetAreaItem(from);
    const ItemPtr result = GetAreaItem(to);
    // Taken before the level rises, since the id changes with the level and the tally still knows
    // the old one.
    const int oldId = result->Id();
    ++result->mergeLevel;

    const auto& items = *MergeDataManager::Instance();
    if (const auto* config = items.GetContainerConfig(result->groupId, result->mergeLevel))
        RechargeMerged(*result, *source, *config);
    if (const auto* config = items.GetGiftConfig(result->groupId, result->mergeLevel))
        result->products = MergedGift(*result, *source, *config);

    view.MergeItem(to, *result);
    view.OnAreaNotFull();
    OnMerged(to, *result);
    WeakenNeighbours(to);

    // Emptied before the tally changes, because OnItemCountChange also walks the open items.
    AreaItems()[from] = nullptr;
    // With three free items of the old id, merging two leaves 3 - 2 = 1 of it and adds one of the
    // new id. A target that was locked costs only the source.
    RemoveItemCount(oldId, needReduceCount ? 2 : 1);
    AddItemCount(result->Id(), 1);
    view.RefreshItem(from);
}

// It holds what its new level gives.
std::vector<int> MergeBoard::MergedGift(const Item&, const Item&, const MergeData::GiftItem& config)
{
    std::vector<int> contents = MergeDataManager::GetGiftProducts(config);
    GameRandom::Shuffle(contents);
    return contents;
}

void MergeBoard::WeakenNeighbours(Position cell)
{
    for (const TDirection direction : SideDirections) {
        const Position neighbour = cell.GoTo(direction);
        const ItemPtr item = GetAreaItem(neighbour);
        // A neighbour at lock level 3 drops straight to 1, while 1 and 0 stay as they are.
        if (!item || item->lockLevel <= 1)
            continue;
        SetGridLockLevel(neighbour, 1);
        view.RefreshItem(neighbour);
    }
}

void MergeBoard::SetGridLockLevel(Position cell, int lockLevel)
{
    if (const ItemPtr item = GetMergeItem(cell)) {
        // The new level is already in place when OnLockChange runs, so the old one is handed over
        // separately.
        const int oldLevel = std::exchange(item->lockLevel, lockLevel);
        OnLockChange(cell, *item, oldLevel);
    }
}
