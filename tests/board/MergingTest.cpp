#include "board/BoardTest.h"

#include "events/week_challenge/WeekChallengeManager.h"

using MergingTest = BoardTest;

namespace {
constexpr Position A { 1, 1 }, B { 3, 4 };
}

TEST_F(MergingTest, WeakensLocksBesideIt)
{
    Put(A, 400);
    Put(B, 400);
    Put({ 3, 3 }, 500, 3);
    Put({ 2, 4 }, 500, 1);
    Put({ 2, 3 }, 500, 3);
    Drag(A, B);
    EXPECT_EQ(board->GetGridLockLevel({ 3, 3 }), 1);
    EXPECT_EQ(board->GetGridLockLevel({ 2, 4 }), 1);
    EXPECT_EQ(board->GetGridLockLevel({ 2, 3 }), 3);
    EXPECT_EQ(board->GetUserMergedInfo(4, 1), 2);
}

TEST_F(MergingTest, HighLevelsDropExperienceNearby)
{
    Put(A, 403);
    Put(B, 403);
    Drag(A, B);
    EXPECT_EQ(At({ 2, 4 }), 1100);

    // On a full board it takes the cell that has just become free.
    Put(A, 403);
    Put(B, 403);
    Fill(500);
    Drag(A, B);
    EXPECT_EQ(At(A), 1100);
}

TEST_F(MergingTest, DropsBubblesThatHoldACopy)
{
    auto& settings = *NewBubbleSettingData::Instance;
    settings.canGenBubbleGroup.groups = { 4 };
    settings.bubbleExistTime = 60;
    MergeBaseSettingData::Instance->bubbleInitialProbability = 100;
    Put(A, 403);
    Put(B, 403);
    Drag(A, B);
    const auto isBubble = [](const auto& item) { return item && item->rewardFromId == 404; };
    const Position bubble = board->userMergeData->mergeItems.FindFirst(isBubble);
    ASSERT_TRUE(bubble.IsAvailable());
    ExpectCountsAreRight();

    // Bubbles are swapped, never merged.
    auto& other = *board->userMergeData;
    const Position second { 6, 8 };
    other.mergeItems[second] = std::make_shared<UserMergeData::MergeItem>(*other.mergeItems[bubble]);
    Drag(second, bubble);
    EXPECT_EQ(other.mergeItems.CountIf(isBubble), 2);
}

TEST_F(MergingTest, ProducersKeepTheLongerChargeAndAreReady)
{
    auto& source = Put(A, 303);
    source.products = { 400, 400, 400, 400, 400 };
    source.refillProducts = { 500 };
    auto& target = Put(B, 303);
    target.products = { 500 };
    target.containerCdPart = { Clock::UtcNow() + TicksPerSecond };
    Drag(A, B);
    const auto merged = board->GetAreaItem(B);
    EXPECT_EQ(merged->Id(), 304);
    EXPECT_EQ(merged->products.size(), 5 + 9);
    EXPECT_TRUE(merged->containerCdPart.empty());
    EXPECT_EQ(merged->refillProducts, (std::vector { 500 }));
    EXPECT_EQ(Count(1100), 0); // producers drop nothing

    // From level 5 on the charge is a fresh one.
    auto& fresh = Put(A, 304);
    fresh.products = std::vector(20, 400);
    fresh.refillProducts = { 400 };
    Drag(A, B);
    EXPECT_EQ(board->GetAreaItem(B)->products.size(), 9);
    EXPECT_EQ(board->GetAreaItem(B)->refillProducts, (std::vector { 500, 400 }));
}

TEST_F(MergingTest, ShowsTheFirstProducerOfEachLevel)
{
    for (int i = 0; i < 2; ++i) {
        Put(A, 301);
        Put(B, 301);
        Drag(A, B);
    }
    EXPECT_EQ(screen->newContainers, (std::vector { 302 }));
}

TEST_F(MergingTest, LevelGiftsKeepWhatOnlyTheyCarry)
{
    Put(A, 2300).products = { 301, 400, 500 }; // the last one is usual
    Put(B, 2300).products = { 302, 500 };
    Drag(A, B);
    auto contents = board->GetAreaItem(B)->products;
    std::ranges::sort(contents);
    EXPECT_EQ(contents, (std::vector { 301, 302, 400, 500 }));

    // Scissors leave them in one half.
    Put(A, 3100);
    Drag(A, B);
    std::vector<int> halves;
    for (const auto& item : board->userMergeData->mergeItems.Values())
        if (item && item->Id() == 2300)
            halves.insert(halves.end(), item->products.begin(), item->products.end());
    std::ranges::sort(halves);
    EXPECT_EQ(halves, (std::vector { 301, 302, 400, 500, 500 }));
}

TEST_F(MergingTest, AGiftHoldsWhatItsNewLevelGives)
{
    Put(A, TestItem::Chest);
    Put(B, TestItem::Chest);
    Drag(A, B);
    ASSERT_EQ(At(B), TestItem::Chest + 1);
    const auto& gift = *board->GetAreaItem(B);
    EXPECT_EQ(gift.products, (std::vector { 400, 400, 400 }));
    EXPECT_TRUE(gift.giftLock);
}
