/*
 * Pins down how Position walks, which cells count as on the board, and its conversions to number,
 * distance and text.
 */
#include "merging/Position.h"

#include <gtest/gtest.h>

TEST(PositionTest, WalksInAllDirections)
{
    using enum TDirection;
    constexpr Position start { 2, 4 };
    // Up lowers y, and a walk is not stopped at the edge: three steps left from x 2 end at -1.
    const std::vector<std::tuple<TDirection, int, Position>> walks { { EDir_Up, 1, { 2, 3 } },
        { EDir_Right, 2, { 4, 4 } }, { EDir_Down, 3, { 2, 7 } }, { EDir_Left, 3, { -1, 4 } },
        { EDir_RightUp, 2, { 4, 2 } }, { EDir_RightDown, 1, { 3, 5 } }, { EDir_LeftDown, 2, { 0, 6 } },
        { EDir_LeftUp, 1, { 1, 3 } }, { EDir_InSitu, 3, start }, { None, 1, start }, { EDir_Up, 0, start } };
    for (const auto& [direction, steps, end] : walks)
        EXPECT_EQ(start.GoTo(direction, steps), end) << static_cast<int>(direction);
}

TEST(PositionTest, KnowsWhatLiesOnTheBoard)
{
    for (const Position on : { Position { 0, 0 }, { 6, 8 } })
        EXPECT_TRUE(on.IsAvailable()) << on.ToString();
    for (const Position off : { Position { 7, 0 }, { 0, 9 }, { -1, 0 }, { 0, -1 }, Position::UnAvailablePos })
        EXPECT_FALSE(off.IsAvailable()) << off.ToString();
    // The number itself is checked as well, since a round trip alone would also pass with a
    // different encoding.
    EXPECT_EQ(Position(6, 8).ToInt(), 78);
    EXPECT_EQ(Position::FromInt(78), Position(6, 8));
    EXPECT_EQ(Position::GetDistance({ 0, 0 }, { 3, 4 }), 5);
    EXPECT_EQ(Position::UnAvailablePos.ToString(), "(-99999,-99999)");
}
