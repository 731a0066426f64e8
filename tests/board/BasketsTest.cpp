#include "board/BoardTest.h"

using BasketsTest = BoardTest;

namespace {
constexpr Position Basket { 3, 3 }, A { 0, 0 }, B { 6, 8 };
}

TEST_F(BasketsTest, BelongToTheChainThatCanGiveSomething)
{
    items->mergeData.containerConfig[600] = *items->GetContainerConfig(3, 0);
    items->mergeData.groupConfig[6] = { .maxLevel = 2 };
    Put(A, 600);
    EXPECT_EQ(Put(Basket, 5400).containerBagGroupId, 6);
    EXPECT_EQ(Put(B, 5400).containerBagGroupId, 3);
}

TEST_F(BasketsTest, TakeProducersMergeThemAndLetThemWork)
{
    EXPECT_EQ(Put(Basket, 5400).containerBagGroupId, 3);
    auto* bag = board->userMergeData->GetContainerBag(3);
    Put(A, 301);
    Drag(A, Basket);
    EXPECT_EQ(At(A), -1);
    ExpectCountsAreRight();
    EXPECT_TRUE(board->ContainerProduce(Basket));

    Put(A, 301);
    Drag(A, Basket);
    ASSERT_EQ(bag->mergeItemList.size(), 1);
    EXPECT_EQ(bag->GetItem()->Id(), 302);
    EXPECT_EQ(bag->GetItem()->products.size(), 9 + 9);
    ExpectCountsAreRight();
}

TEST_F(BasketsTest, GiveProducersBackNearby)
{
    Put(Basket, 5400);
    auto* bag = board->userMergeData->GetContainerBag(3);
    for (const int mergeId : { 303, 302, 301 })
        bag->AddMergeItem(Put(A, mergeId));
    board->RemoveAreaItem(A);
    board->SelectBasketItem(3, 2);
    board->PopOutBasketItem(3, 0);
    EXPECT_EQ(At({ 2, 3 }), 303);
    EXPECT_EQ(bag->GetItem()->Id(), 301); // still the one shown
    ExpectCountsAreRight();

    Fill(400);
    board->PopOutBasketItem(3, 0);
    EXPECT_EQ(bag->mergeItemList.size(), 2);
}

TEST_F(BasketsTest, GatherTheirChainFromBoardAndBag)
{
    Put(Basket, 5400);
    Put(A, 301);
    Put(B, 301);
    Put({ 5, 5 }, 301, 1);
    Put(A, 302, 0, true);
    board->OneClickMergeAllBagItem(Basket);
    auto* bag = board->userMergeData->GetContainerBag(3);
    ASSERT_EQ(bag->mergeItemList.size(), 1);
    EXPECT_EQ(bag->GetItem()->Id(), 303);
    EXPECT_EQ(At({ 5, 5 }), 301);
    EXPECT_EQ(At(A, true), -1);
    ExpectCountsAreRight();
}

TEST_F(BasketsTest, EndedEventsLeaveAConsolation)
{
    Put(A, 408);
    Put(B, 401, 0, true);
    MergeReward::Item(402).Accept("Test");
    board->RemoveGroupItem(4);
    EXPECT_EQ(At(A), 3003);
    EXPECT_EQ(At(B, true), 3001);
    EXPECT_TRUE(board->HasRewardItem(3002));

    Put(A, 4900);
    MergeReward::Item(4901).Accept("Test");
    board->ClearBattlePassItem();
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(board->GetRewardItemCount(), 1);
    ExpectCountsAreRight();
}
