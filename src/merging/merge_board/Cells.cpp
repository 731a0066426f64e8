#include "merging/ItemGroups.h"
#include "merging/MergeBoard.h"

#include <algorithm>

static bool IsEmpty(const BoardItemPtr& item)
{
    return !item;
}

bool MergeBoard::HasGridDatas(Position cell) const
{
    const ItemGrid& grid = AreaItems();
    return grid.Contains(cell) && !(grid[cell] && grid[cell]->IsHole());
}

static BoardItemPtr ItemIn(const ItemGrid& grid, Position cell)
{
    return grid.Contains(cell) && grid[cell] && !grid[cell]->IsHole() ? grid[cell] : nullptr;
}

MergeBoard::ItemPtr MergeBoard::GetMergeItem(Position cell) const
{
    return ItemIn(OpenItems(), cell);
}

MergeBoard::ItemPtr MergeBoard::GetAreaItem(Position cell) const
{
    return ItemIn(AreaItems(), cell);
}

int MergeBoard::GetGridLockLevel(Position cell) const
{
    const ItemPtr item = GetMergeItem(cell);
    return item ? item->lockLevel : 0;
}

std::string MergeBoard::GetLockIcon(int lockLevel) const
{
    return "grid_lock_" + std::to_string(lockLevel);
}

bool MergeBoard::AddMergeItem(Position cell, int group, int level)
{
    return MakeItem(OpenItems(), cell, group, level);
}

void MergeBoard::SetMergeItem(Position cell, int group, int level)
{
    PutItem(OpenItems(), cell, nullptr);
    MakeItem(OpenItems(), cell, group, level);
}

void MergeBoard::SetMergeItem(Position cell, ItemPtr item)
{
    PutItem(OpenItems(), cell, std::move(item));
}

bool MergeBoard::SetUp(Item& item)
{
    item.SetUp();
    return true;
}

bool MergeBoard::MakeItem(ItemGrid& grid, Position cell, int group, int level)
{
    if (group == -1) {
        grid[cell] = nullptr;
        return true;
    }
    const ItemPtr item = BoardItem::Of(group * 100 + level);
    if (!SetUp(*item))
        return false;
    grid[cell] = item;
    AddItemCount(item->Id(), 1);
    OnNewItem(cell, *item);
    return true;
}

void MergeBoard::PutItem(ItemGrid& grid, Position cell, ItemPtr item)
{
    const ItemPtr old = std::exchange(grid[cell], item);
    if (old && IsCounted(*old))
        RemoveItemCount(old->Id(), 1);
    if (item && IsCounted(*item))
        AddItemCount(item->Id(), 1);
}

Position MergeBoard::GetNearestEmptyPos(Position target) const
{
    const ItemGrid& grid = OpenItems();
    if (!grid.Contains(target))
        return grid.FindFirst(IsEmpty);
    Position nearest = Position::UnAvailablePos;
    for (const Position cell : grid.Cells())
        if (!grid[cell]
            && (!nearest.IsAvailable()
                || Position::GetSqrtDistance(cell, target) < Position::GetSqrtDistance(nearest, target)))
            nearest = cell;
    return nearest;
}

bool MergeBoard::HasEmptyPos() const
{
    return OpenItems().FindFirst(IsEmpty).IsAvailable();
}

void MergeBoard::PlaceElsewhere(int mergeId, Position near)
{
    if (const Position free = GetNearestEmptyPos(near); free.IsAvailable()) {
        AddMergeItem(free, ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
        RefreshCell(free);
    }
}
