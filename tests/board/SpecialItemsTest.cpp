#include "board/BoardTest.h"

using SpecialItemsTest = BoardTest;

namespace {
constexpr Position A { 3, 4 }, B { 5, 5 };
}

TEST_F(SpecialItemsTest, ActOnWhatTheyAreDroppedOn)
{
    struct Case {
        const char* name;
        int special, target;
        std::vector<int> left; // on the board afterwards, by id
    };
    const Case cases[] {
        { "scissors halve", 3100, 402, { 401, 401 } },
        { "scissors can't halve the first level", 3100, 400, { 400, 3100 } },
        { "a camera copies", 5102, 403, { 403, 403 } },
        { "a camera copies only up to its level", 5102, 404, { 404, 5102 } },
        { "a camera copies no clues", 5102, 2603, { 2603, 5102 } },
        { "a camera copies no producer", 5102, 301, { 301, 5102 } },
        { "a camera copies no resource", 5102, 2000, { 2000, 5102 } },
        { "a refill fills a producer", 3202, 300, { 300 } },
        { "a refill fills nothing else", 3202, 403, { 403, 3202 } },
        { "a weak refill does nothing", 3201, 300, { 300, 3201 } },
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        board->userMergeData = std::make_unique<UserMergeData>();
        board->RefreshItemCount();
        Put(A, test.special);
        Put(B, test.target);
        Drag(A, B);
        std::vector<int> left;
        for (const auto& item : board->userMergeData->mergeItems.Values())
            if (item)
                left.push_back(item->Id());
        std::ranges::sort(left);
        EXPECT_EQ(left, test.left);
        EXPECT_TRUE(board->GetMergeItem(board->SelectPos())); // not the one that was used up
        ExpectCountsAreRight();
    }
}

TEST_F(SpecialItemsTest, ARefillAddsToTheCharge)
{
    Put(A, 3202);
    Put(B, TestItem::Producer);
    Drag(A, B);
    EXPECT_EQ(board->GetAreaItem(B)->refillProducts.size(), 40);
}

TEST_F(SpecialItemsTest, InfiniteEnergyTakesTwoQuickTaps)
{
    Put(A, 5003);
    Tap(A);
    EXPECT_EQ(At(A), 5003);
    DoubleTap(A);
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(board->SelectPos(), Position::UnAvailablePos);
}

TEST_F(SpecialItemsTest, MagicHatsVanishInTime)
{
    Put(A, 5300);
    Wait(599);
    board->Update();
    EXPECT_EQ(At(A), 5300);
    Wait(2);
    board->Update();
    EXPECT_EQ(At(A), 3000);
}
