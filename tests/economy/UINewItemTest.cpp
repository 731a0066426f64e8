#include "economy/UINewItem.h"

#include <gtest/gtest.h>

#include <numeric>

namespace {
TEST(UINewItemTest, RewardsStandInEvenRows)
{
    using Rows = std::vector<int>;
    const std::vector<Rows> expected { { 1 }, { 4 }, { 3, 2 }, { 4, 3 }, { 3, 3, 3 }, { 4, 4, 3 },
        { 5, 4, 4 }, { 5, 5, 5 }, { 4, 4, 4, 4 }, { 5, 5, 5, 5 }, { 5, 4, 4, 4, 4 }, { 5, 5, 5, 5, 5 } };
    for (const Rows& rows : expected)
        EXPECT_EQ(UINewItem::SplitIntoRows(std::accumulate(rows.begin(), rows.end(), 0)), rows);
}
}
