/*
 * Finds the board cell for a touch. The point is turned into board coordinates, a division gives a
 * rough cell, and the nearest of that cell and its neighbours is taken; { -1, -1 } stands for a
 * touch outside.
 */
#include "board/MergeLogic.h"

#include <limits>

Vec3 MergeLogic::AREA_OFFSET { 0, 20, 0 };
// Has to stay below AREA_OFFSET, since these are initialised in the order in which they are
// written.
Vec3 MergeLogic::GameAreaOffset = RootPosition + AREA_OFFSET;

Position MergeLogic::GetBlockByTouch(Vec2 screen) const
{
    constexpr float columnStep = BLOCKWIDTH + BLOCK_SPACE;
    constexpr float rowStep = BLOCKHEIGHT + BLOCK_SPACE;
    const Vec2 world = mergeScreen->ScreenToWorld(screen);
    const Vec2 point { world.x - GameAreaOffset.x, GameAreaOffset.y - world.y }; // y downwards
    const float right = (point.x - gameAreaX) / columnStep;
    const float down = (point.y - gameAreaY) / rowStep;
    // Tested before the cast, which cuts towards zero and would turn -0.5 into column 0.
    if (right < 0 || down < 0 || right > BlockCountX || down >= BlockCountY)
        return { -1, -1 };

    // A point in the gap between cells belongs to the nearest one.
    const Position around { static_cast<int>(right), static_cast<int>(down) };
    Position nearest { -1, -1 };
    float nearestDistance = std::numeric_limits<float>::max();
    for (int x = around.x - 1; x <= around.x + 1; ++x)
        for (int y = around.y - 1; y <= around.y + 1; ++y) {
            const Position cell { x, y };
            const float dx = GetXPos(cell) - point.x, dy = GetYPos(cell) - point.y;
            const float distance = dx * dx + dy * dy;
            if (cell.IsAvailable() && distance < nearestDistance) {
                nearest = cell;
                nearestDistance = distance;
            }
        }
    return nearest;
}
