#include "board/BoardTest.h"

using RewardQueueTest = BoardTest;

namespace {
std::vector<int> Queue(const MergeLogic& board)
{
    std::vector<int> ids;
    for (const auto& reward : board.userMergeData->rewardItems)
        ids.push_back(reward.mergeId);
    return ids;
}
}

TEST_F(RewardQueueTest, TheNewestRewardLeavesFirst)
{
    MergeReward::Item(400, 2).Accept("Test");
    MergeReward gift = MergeReward::Item(TestItem::Parcel);
    gift.products = { { 405, 1 }, { 404, 2 } };
    gift.fixedOrder = true;
    gift.Accept("Test");
    EXPECT_EQ(Queue(*board), (std::vector { TestItem::Parcel, 400, 400 }));
    EXPECT_TRUE(board->AddRewardToArea());
    EXPECT_EQ(board->GetAreaItem({ 0, 0 })->products, (std::vector { 405, 404, 404 }));
    EXPECT_EQ(Queue(*board), (std::vector { 400, 400 }));

    Fill(500);
    EXPECT_FALSE(board->AddRewardToArea());
    board->OpenMergeBag();
    EXPECT_TRUE(board->AddRewardToArea()); // only closes the bag
    EXPECT_FALSE(board->IsBagOpen());
    EXPECT_EQ(Queue(*board).size(), 2);
}

TEST_F(RewardQueueTest, SomeRewardsPushThemselvesOntoTheBoard)
{
    MergeReward::Item(5300).Accept("Test");
    EXPECT_EQ(At({ 0, 0 }), 5300);

    // The cheapest item that no order wants makes room.
    AddOrder(1, { 503 });
    Put({ 2, 2 }, 500);
    Put({ 4, 4 }, 400);
    Fill(402);
    MergeReward::Item(5900).Accept("Test");
    EXPECT_EQ(At({ 4, 4 }), 5900);
    EXPECT_EQ(Queue(*board), (std::vector { 400 }));
    ExpectCountsAreRight();
}

TEST_F(RewardQueueTest, PushyRewardsWaitWhenNothingMayLeave)
{
    Fill(TestItem::Coins);
    MergeReward::Item(5300, 2).Accept("Test");
    EXPECT_EQ(Queue(*board), (std::vector { 5300, 5300 }));
}

// Each basket needs a chain of its own; one that finds none doesn't hold up the rest.
TEST_F(RewardQueueTest, ABasketWithoutAChainWaits)
{
    MergeReward::Item(400).Accept("Test");
    MergeReward::Item(5400, 7).Accept("Test");
    for (int i = 0; i < 6; ++i)
        board->AddRewardToArea();
    EXPECT_EQ(Count(5400), 6);
    EXPECT_EQ(Queue(*board), (std::vector { 5400, 400 }));
    board->AddRewardToArea();
    EXPECT_EQ(Count(400), 1);
    view->tips.clear();
    EXPECT_TRUE(board->AddRewardToArea());
    EXPECT_EQ(Queue(*board), (std::vector { 5400 }));
    EXPECT_EQ(view->tips, (std::vector<std::string> { "UI_BasketWaits" }));
}

TEST_F(RewardQueueTest, WhatOnlyNewerContentKnowsWaitsOutOfPlay)
{
    MergeReward::Item(99900).Accept("Letter");
    EXPECT_TRUE(Queue(*board).empty());
    ASSERT_EQ(board->userMergeData->unknownItems.size(), 1);
    EXPECT_EQ(board->userMergeData->unknownItems[0].item->Id(), 99900);
}

TEST_F(RewardQueueTest, RewardsOfSeveralLevelsComeTogether)
{
    user.mergeLevel = 1;
    user.AddMergeExp(35, "Test", false); // 10, 20, and 5 left
    EXPECT_EQ(user.mergeLevel, 3);
    EXPECT_EQ(user.mergeExp, 5);
    EXPECT_EQ(Queue(*board), (std::vector { 400, 400 }));
}
