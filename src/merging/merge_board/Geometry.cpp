#include "merging/MergeBoard.h"

#include <cmath>

static constexpr Vec3 RootPosition { 100000, 100000, 0 }; // of the node that all boards lie under
static constexpr float CellStep = MergeBoard::BLOCK_SPRITE_SIZE + MergeBoard::BLOCK_SPACE;

// How far along its row or column, counted in cells from the first one, a point is that lies `distance` from
// the middle. The gap between two cells belongs to the nearer one. -1 beside the board.
static int CellAt(float distance, int count)
{
    const float half = (CellStep * static_cast<float>(count) - MergeBoard::BLOCK_SPACE) / 2;
    const float middle = static_cast<float>(count - 1) / 2;
    return std::abs(distance) > half ? -1 : static_cast<int>(std::lround(distance / CellStep + middle));
}

Vec3 MergeBoard::GameAreaOffset() const
{
    return RootPosition + AREA_OFFSET;
}

Vec3 MergeBoard::GetPos(Position cell) const
{
    const ItemGrid& grid = AreaItems();
    return { (static_cast<float>(cell.x) - static_cast<float>(grid.Row() - 1) / 2) * CellStep,
        (static_cast<float>(grid.Col() - 1) / 2 - static_cast<float>(cell.y)) * CellStep, 0 };
}

Position MergeBoard::GetBlockByTouch(Vec2 touch) const
{
    const Vec2 world = screen.ScreenToWorld(touch);
    const Vec3 origin = GameAreaOffset();
    const ItemGrid& grid = AreaItems();
    const Position cell { CellAt(world.x - origin.x, grid.Row()), CellAt(origin.y - world.y, grid.Col()) };
    return HasGridDatas(cell) ? cell : Position { -1, -1 };
}
