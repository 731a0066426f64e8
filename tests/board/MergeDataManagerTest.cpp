#include "board/BoardTest.h"

#include <algorithm>

using ItemTableTest = BoardTest;

TEST_F(ItemTableTest, SortsChainsByWhatTheyDo)
{
    EXPECT_EQ(items->GetContainerGroups(), (std::vector { 3, 63, 64, 65 }));
    EXPECT_EQ(items->GetSpecialGroups(), (std::vector { 31, 32, 51, 50, 53 }));
    EXPECT_EQ(items->GetNormalGroups(), (std::vector { 4, 5, 24, 30, 49, 54, 59, 60 }));
    EXPECT_TRUE(items->IsAvailableItem(408));
    EXPECT_FALSE(items->IsAvailableItem(409));
    EXPECT_FALSE(items->IsAvailableItem(-5));
    EXPECT_FALSE(items->IsAvailableItem(9900));
}

TEST_F(ItemTableTest, FindsItemsByTheirOrderValue)
{
    // Levels 0 to 5 of group 5 are worth 1, 2, 4, 8, 16 and 32.
    const std::vector<std::tuple<int, bool, int>> cases { { 5, false, 502 }, { 5, true, 503 },
        { 100, false, 505 }, { 100, true, 505 }, { 0, false, -1 }, { 0, true, 500 } };
    for (const auto& [target, beyond, mergeId] : cases)
        EXPECT_EQ(items->GetNearTaskValueItem(5, target, beyond), mergeId) << target << beyond;
}

TEST_F(ItemTableTest, ProducersRollTheirSharesAndFillUpByChance)
{
    const MergeData::ContainerItem config { .products = { { 101, 3 }, { 102, 1 } } };
    for (int run = 0; run < 50; ++run) {
        const auto eight = items->GetContainerProducts(config, 8);
        EXPECT_EQ(std::ranges::count(eight, 101), 6);
        EXPECT_EQ(std::ranges::count(eight, 102), 2);
        const auto five = items->GetContainerProducts(config, 5);
        EXPECT_EQ(five.size(), 5);
        EXPECT_GE(std::ranges::count(five, 101), 3);
        EXPECT_GE(std::ranges::count(five, 102), 1);
    }
    EXPECT_TRUE(items->GetContainerProducts(config, 0).empty());
    EXPECT_TRUE(items->GetContainerProducts({}, 5).empty());
    EXPECT_EQ(
        items->GetMergeRewardProducts({ { 201, 2 }, { 305, 1 } }, true), (std::vector { 201, 201, 305 }));
}

TEST_F(ItemTableTest, NamesTheSourcesOfAnItem)
{
    EXPECT_EQ(
        items->GetFromList(5, 0, true), (std::vector { 300, 301, 302, 303, 304, 305, 306, 6301, 6401 }));
    EXPECT_EQ(items->GetFromList(4, 3, false).back(), TestItem::Parcel);
    EXPECT_EQ(items->GetFromGroupList(4), (std::vector { 3, 65 }));
    EXPECT_EQ(board->hints.GetFromContainer(TestItem::Plain), 3);
    EXPECT_EQ(board->hints.GetFromContainer(TestItem::Bread), -1);
}
