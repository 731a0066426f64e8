#include "board/BoardTest.h"

using BagTest = BoardTest;
using UnlockType = MergeBagConfig::UnlockType;

namespace {
constexpr Position A { 3, 4 }, B { 4, 4 };
}

TEST_F(BagTest, CellsOpenForWhatTheyAskFor)
{
    struct Case {
        const char* name;
        UnlockType type;
        int price;
        int steps; // until it is open
        int coins, diamonds, itemsLeft;
    };
    const Case cases[] {
        { "items from board and bag", UnlockType::ByItem, 3, 1, 100, 100, 1 },
        { "more items than there are", UnlockType::ByItem, 5, 0, 100, 100, 0 },
        { "coins", UnlockType::ByCoin, 30, 1, 70, 100, 4 },
        { "too few coins", UnlockType::ByCoin, 101, 0, 100, 100, 4 },
        { "diamonds", UnlockType::ByMoney, 5, 1, 100, 95, 4 },
        { "two adverts", UnlockType::ByAds, 2, 2, 100, 100, 4 },
        { "nothing opens it", UnlockType::None, 0, 0, 100, 100, 4 },
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        board->userMergeData = std::make_unique<UserMergeData>();
        board->RefreshItemCount();
        user.coins = user.diamond = 100;
        items->bagConfig.lockItems[A] = { .unlockType = test.type, .mergeId = 402, .price = test.price };
        board->SetBagLockLevel(A, 1);
        board->SetBagLockLevel(B, 2);
        board->SetBagLockLevel({ 5, 4 }, 2);
        for (const Position cell : { Position { 0, 0 }, { 1, 0 } }) {
            Put(cell, 402);
            Put(cell, 402, 0, true);
        }
        Put({ 2, 0 }, 402, 1);

        int steps = 0;
        while (steps < 2 && board->GetBagLockLevel(A) == 1) {
            board->UnlockBag(A);
            ++steps;
        }
        EXPECT_EQ(board->GetBagLockLevel(A), test.steps > 0 ? 0 : 1);
        if (test.steps > 0)
            EXPECT_EQ(steps, test.steps);
        EXPECT_EQ(board->GetBagLockLevel(B), test.steps > 0 ? 1 : 2);
        EXPECT_EQ(board->GetBagLockLevel({ 5, 4 }), 2);
        EXPECT_EQ(user.coins, test.coins);
        EXPECT_EQ(user.diamond, test.diamonds);
        EXPECT_EQ(board->GetAreaItemCount(402), test.itemsLeft);
    }
}

TEST_F(BagTest, TheLessonPutsAwayAProducerOnlyWhenThereIsNothingElse)
{
    board->userMergeData = std::make_unique<UserMergeData>();
    Put(A, TestItem::Producer);
    EXPECT_EQ(board->GetAvalibleBlockPos(), A);
    Put(B, TestItem::Plain, 1);
    EXPECT_EQ(board->GetAvalibleBlockPos(), A) << "the other one is locked";
    Put(B, TestItem::Plain);
    EXPECT_EQ(board->GetAvalibleBlockPos(), B);
}

TEST_F(BagTest, SomePlayersPayHalfTheDiamonds)
{
    items->bagConfig.lockItems[A] = { .unlockType = UnlockType::ByMoney, .price = 5 };
    DB::SetInt("IsLowerPriceBagUser", 1);
    EXPECT_EQ(board->GetBagUnlockDelta(A), 3);
}

TEST_F(BagTest, DroppedItemsPayForCellsThatWantThem)
{
    items->bagConfig.lockItems[A] = { .unlockType = UnlockType::ByItem, .mergeId = 402, .price = 2 };
    // The item's id is 0 where none is asked for; that must take no item 0.
    items->bagConfig.lockItems[B] = { .unlockType = UnlockType::ByCoin, .price = 2 };
    board->SetBagLockLevel(A, 1);
    board->SetBagLockLevel(B, 1);
    board->OpenMergeBag();
    Put({ 0, 0 }, 402, 0, true);
    Drag({ 0, 0 }, A);
    EXPECT_EQ(At({ 0, 0 }, true), -1);
    EXPECT_EQ(board->GetBagUnlockDelta(A), 1);
    Put({ 0, 0 }, 401, 0, true);
    Drag({ 0, 0 }, A);
    EXPECT_EQ(At({ 0, 0 }, true), 401);

    items->mergeData.groupConfig[0] = { .maxLevel = 3 };
    Put({ 0, 0 }, 0, 0, true);
    Drag({ 0, 0 }, B);
    EXPECT_EQ(At({ 0, 0 }, true), 0);
    EXPECT_EQ(board->userMergeData->bagProgress[B], 0);
}

TEST_F(BagTest, ItemsMoveInTheBagAndOutOfIt)
{
    board->OpenMergeBag();
    Put(A, 402, 0, true);
    Drag(A, B);
    EXPECT_EQ(At(B, true), 402);
    DragToBagButton(B);
    EXPECT_EQ(At({ 0, 0 }), 402);
    ExpectCountsAreRight();
    board->CloseMergeBag();
    EXPECT_FALSE(board->IsBagOpen());
}

TEST_F(BagTest, AnItemInTheBagFreesNoneOnTheBoard)
{
    Put(A, 402, 1);
    Put(B, 402);
    EXPECT_TRUE(board->CanUnlockGrid(402));
    DragToBagButton(B);
    EXPECT_FALSE(board->CanUnlockGrid(402));
}

// The bag takes a moment to open, and the board is touched meanwhile.
TEST_F(BagTest, WhatWasSelectedOnTheBoardIsNotSelectedInTheBag)
{
    Put(A, 402);
    Put(A, 403, 0, true);
    view->whileOpening = [this] { Tap(A); };
    board->OpenMergeBag();
    board->RemoveSelectItem();
    EXPECT_EQ(At(A, true), 403);
}
