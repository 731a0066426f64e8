#include "board/BoardTest.h"

using GiftsTest = BoardTest;
using BubblesTest = BoardTest;

namespace {
constexpr Position A { 3, 4 }, B { 5, 5 };

UserMergeData::MergeItem& PutBubble(MergeLogic& board, Position cell, int content, bool inBag = false)
{
    auto bubble = std::make_shared<UserMergeData::MergeItem>();
    bubble->rewardFromId = content;
    bubble->rewardCd = Clock::UtcNow() + 60 * TicksPerSecond;
    (inBag ? board.userMergeData->bagItems : board.userMergeData->mergeItems)[cell] = bubble;
    return *bubble;
}
}

TEST_F(GiftsTest, OpenOneAtATimeAndGiveTheirContents)
{
    Put(A, TestItem::Chest);
    Put(B, TestItem::Chest);
    board->SetSelectPos(A);
    EXPECT_FALSE(board->GiftProduce(A));
    EXPECT_TRUE(board->StartUnlockGift());
    board->SetSelectPos(B);
    EXPECT_FALSE(board->StartUnlockGift());
    EXPECT_EQ(view->tips, (std::vector<std::string> { "tip_waitforotrherchest" }));

    Wait(59);
    board->Update();
    EXPECT_FALSE(board->GiftProduce(A));
    Wait(2);
    board->Update();
    EXPECT_TRUE(board->GiftProduce(A));
    EXPECT_EQ(At(A), TestItem::Chest);
    EXPECT_TRUE(board->GiftProduce(A));
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(Count(400), 2);
    EXPECT_TRUE(board->StartUnlockGift());
    ExpectCountsAreRight();
}

TEST_F(GiftsTest, CanBeOpenedForDiamonds)
{
    Put(A, TestItem::Chest);
    board->SetSelectPos(A);
    board->StartUnlockGift();
    const int price = board->GetGiftTimePrice(board->GetAreaItem(A)->giftCd);
    EXPECT_EQ(price, 2); // 50 s each
    user.diamond = 1;
    board->OpenGiftNow(price);
    EXPECT_FALSE(board->GiftProduce(A));
    user.diamond = 2;
    board->OpenGiftNow(price);
    EXPECT_EQ(user.diamond, 0);
    EXPECT_TRUE(board->GiftProduce(A));
    EXPECT_TRUE(board->IsSelectPos(A));
    EXPECT_TRUE(board->GiftProduce(A));
    EXPECT_FALSE(board->IsSelectPos(A)); // nothing is left there
}

TEST_F(BubblesTest, BurstWithTimeOrWhenBroken)
{
    PutBubble(*board, A, 403);
    PutBubble(*board, B, 403);
    board->BreakBubble(B);
    EXPECT_EQ(At(B), 3000);
    Wait(61);
    board->Update();
    EXPECT_EQ(At(A), 3000);
    ExpectCountsAreRight();
}

TEST_F(BubblesTest, CostByWhatTheyHold)
{
    const std::vector<std::tuple<int, int, int>> prices { { 32, 2, 8 }, { 30, 0, 5 }, { 24, 2, 20 },
        { 20, 0, 10 }, { 51, 2, 10 }, { 4, 3, 8 } };
    for (const auto& [group, level, price] : prices)
        EXPECT_EQ(board->GetBuyBubblePrice(group, level), price) << group;
}

TEST_F(BubblesTest, AreOpenedForDiamonds)
{
    PutBubble(*board, A, 403);
    board->SetSelectPos(A);
    board->KeepBubbleData(403);
    board->SetSelectPos(B);
    board->BuyBubble(500);
    EXPECT_EQ(board->GetAreaItem(A)->rewardFromId, 403);
    board->BuyBubble(8);
    EXPECT_EQ(At(A), 403);
    EXPECT_EQ(user.diamond, 92);
    board->BuyBubble(8); // there is no other
    EXPECT_EQ(user.diamond, 92);
    ExpectCountsAreRight();
}

// While an advert runs, the bubble can burst and something else take its cell.
TEST_F(BubblesTest, WhatWasPaidForIsNeverLost)
{
    PutBubble(*board, A, 403);
    board->SetSelectPos(A);
    board->KeepBubbleData(403);
    Put(A, 500);
    board->BuyBubble(0);
    EXPECT_EQ(At(A), 500);
    EXPECT_TRUE(board->HasRewardItem(403));
}

// The same cell of the board holds something else.
TEST_F(GiftsTest, InTheBagAreTheOnesThatTheOpenBagActsOn)
{
    Put(A, TestItem::Chest);
    PutBubble(*board, A, 403, true);
    Put(B, TestItem::Chest);
    Put(B, TestItem::Chest, 0, true);
    for (const bool inBag : { false, true }) {
        const auto gift = board->GetMergeItem(B, inBag);
        gift->giftLock = false;
        gift->giftCd = Clock::UtcNow() + TicksPerDay;
    }
    board->OpenMergeBag();
    board->BreakBubble(A);
    EXPECT_EQ(At(A, true), 3000);
    board->BreakBubble(A); // it has burst already
    EXPECT_EQ(At(A, true), 3000);
    EXPECT_EQ(At(A), TestItem::Chest);

    board->SetSelectPos(B);
    board->ReduceGiftTime(30);
    EXPECT_LT(board->GetBagItem(B)->giftCd, board->GetAreaItem(B)->giftCd);
    ExpectCountsAreRight();
}
