#include "board/BoardTest.h"

using TouchTest = BoardTest;
using FtueStep = MergeScreen::FtueStep;

namespace {
constexpr Position A { 1, 1 }, B { 2, 1 }, C { 5, 6 };
}

TEST_F(TouchTest, PointsBelongToTheNearestCell)
{
    const Vec3 corner = MergeLogic::Instance()->GameAreaOffset() + Vec3(-470, 605);
    const auto cellAt = [&](float right, float down) {
        return board->GetBlockByTouch({ corner.x + right, corner.y - down });
    };
    EXPECT_EQ(cellAt(0, 0), Position(0, 0));
    EXPECT_EQ(cellAt(131, 60), Position(0, 0));
    EXPECT_EQ(cellAt(134, 60), Position(1, 0));
    EXPECT_EQ(cellAt(-1, 60), Position(-1, -1));
    EXPECT_EQ(cellAt(60, 1220), Position(-1, -1));
    EXPECT_EQ(cellAt(939, 1209), Position(6, 8));
}

// What becomes of an item dropped on another, and which tip is shown.
TEST_F(TouchTest, DropsMergeSwapOrGoBack)
{
    struct Case {
        const char* name;
        int item, target, lock;
        int from, to; // what lies there afterwards
        const char* tip;
    };
    const Case cases[] {
        { "twins merge", 400, 400, 0, -1, 401, "" },
        { "a weakly locked twin merges and is free", 400, 400, 1, -1, 401, "" },
        { "a locked twin refuses", 400, 400, 2, 400, 400, "tip_unlock" },
        { "others swap", 400, 401, 0, 401, 400, "" },
        { "a weakly locked other refuses", 400, 500, 1, 400, 500, "tip_unlock" },
        { "an empty cell takes it", 400, -1, 0, -1, 400, "" },
        { "the top level refuses", 408, 408, 0, 408, 408, "tip_maxlevel" },
        { "a locked gift merges", 6100, 6100, 0, -1, 6101, "" },
        { "a producer swaps with another's basket", 300, 5400, 0, 5400, 300, "" },
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        board->userMergeData = std::make_unique<UserMergeData>();
        board->RefreshItemCount();
        view->tips.clear();
        Put(A, test.item);
        if (test.target >= 0)
            Put(B, test.target, test.lock).containerBagGroupId = test.target == 5400 ? 6 : -1;
        Drag(A, B);
        EXPECT_EQ(At(A), test.from);
        EXPECT_EQ(At(B), test.to);
        EXPECT_EQ(
            view->tips, *test.tip ? std::vector<std::string> { test.tip } : std::vector<std::string> {});
        if (test.lock == 1 && test.to == 401)
            EXPECT_EQ(board->GetGridLockLevel(B), 0);
        ExpectCountsAreRight();
    }
}

TEST_F(TouchTest, LockedItemsCannotBeMoved)
{
    for (const int lock : { 1, 2, 5 }) {
        Put(A, 400, lock);
        Drag(A, C);
        EXPECT_EQ(At(A), 400);
        EXPECT_EQ(At(C), -1);
        EXPECT_FALSE(board->IsDragging());
    }
}

TEST_F(TouchTest, OpenedGiftsDontMergeAndUnlockingOnesStartAnew)
{
    Put(A, TestItem::Chest).giftLock = false;
    Put(B, TestItem::Chest);
    Drag(A, B);
    EXPECT_EQ(Count(TestItem::Chest), 2);

    Put(A, TestItem::Chest);
    board->UnlockGift(A);
    Drag(A, B);
    EXPECT_EQ(At(B), TestItem::Chest + 1);
    EXPECT_TRUE(board->GetAreaItem(B)->giftLock);
    EXPECT_EQ(board->GetAreaItem(B)->giftCd, 0);
}

TEST_F(TouchTest, TheSecondTapUsesWhatTheFirstOneSelected)
{
    Put(A, TestItem::Producer);
    Tap(A);
    EXPECT_EQ(board->SelectPos(), A);
    EXPECT_EQ(board->GetEmptyAreaCount(), 62);
    Tap(A);
    EXPECT_EQ(board->GetEmptyAreaCount(), 61);
    // A drag in between only selects.
    Drag(A, A);
    EXPECT_EQ(board->GetEmptyAreaCount(), 61);
}

TEST_F(TouchTest, OnlyQuickTapsCollect)
{
    Put(A, TestItem::Coins);
    Tap(A);
    Tap(A);
    EXPECT_EQ(At(A), TestItem::Coins);
    DoubleTap(A);
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(user.coins, 125);
    EXPECT_EQ(board->SelectPos(), Position::UnAvailablePos);
}

TEST_F(TouchTest, TheBagButtonTakesItemsFromLevelFour)
{
    Put(A, 400);
    user.mergeLevel = 3;
    DragToBagButton(A);
    EXPECT_EQ(At(A), 400);
    EXPECT_EQ(view->tips, (std::vector<std::string> { "UI_BagNotUnlock" }));

    user.mergeLevel = 4;
    DragToBagButton(A);
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(At({ 0, 0 }, true), 400);
    ExpectCountsAreRight();

    board->userMergeData->bagLockInfos = Grid<int>(7, 9);
    for (const Position cell : BoardCells)
        if (!board->GetBagItem(cell))
            board->SetBagLockLevel(cell, 1);
    Put(A, 400);
    DragToBagButton(A);
    EXPECT_EQ(At(A), 400);
}

TEST_F(TouchTest, IgnoresOtherFingersAndCoveredBoards)
{
    Put(A, 400);
    Put(B, 400);
    const Vec3 point = MergeLogic::Instance()->GameAreaOffset() + MergeLogic::Instance()->GetPos(A);
    board->OnTouchBegin({ .finger = 1, .position = { point.x, point.y } });
    Move(A);
    Release(B);
    EXPECT_EQ(At(A), 400);
    screen->hasPop = true;
    Drag(A, B);
    EXPECT_EQ(At(A), 400);
}

TEST_F(TouchTest, AWindowEndsADrag)
{
    Put(A, 400);
    Press(A);
    Move(B);
    EXPECT_TRUE(board->IsDragging());
    screen->hasPop = true;
    Release(B);
    EXPECT_FALSE(board->IsDragging());
    EXPECT_EQ(At(A), 400);
}

TEST_F(TouchTest, TheTutorialAllowsOnlyItsOwnStep)
{
    Put(A, 400);
    Put(B, 400);
    Put(C, 400);
    screen->step = FtueStep::WaitingMerge;
    screen->ftueCell = A;
    screen->ftueTarget = B;
    Drag(C, B);
    EXPECT_EQ(At(C), 400);
    Press(A);
    Move(A);
    Release(C);
    EXPECT_EQ(At(A), 400);
    EXPECT_EQ(screen->ftueSteps, 0);
    Press(A);
    Move(A);
    Release(B);
    EXPECT_EQ(At(B), 401);
    EXPECT_EQ(screen->ftueSteps, 1);

    // While the lesson goes away, the board may hear no more of the touch. It is no second tap, either.
    auto& producer = Put(C, TestItem::Producer);
    producer.products.clear();
    producer.containerCdPart = { Clock::UtcNow() + TicksPerSecond };
    screen->step = FtueStep::WaitingSelectMergeItem;
    screen->ftueCell = C;
    Press(C);
    EXPECT_EQ(screen->ftueSteps, 2);
    EXPECT_EQ(board->SelectPos(), C);
    Release(C);
    EXPECT_TRUE(view->tips.empty());
}

// A refused touch must not go on from the cell of the one before.
TEST_F(TouchTest, ARefusedTouchForgetsTheOneBefore)
{
    Put(A, 400);
    Put(B, 400);
    Tap(A);
    screen->step = FtueStep::WaitingSelectMergeItem;
    screen->ftueCell = C;
    Press(B);
    Move(B);
    Release(B);
    EXPECT_EQ(At(A), 400);
    EXPECT_EQ(At(B), 400);
}

TEST_F(TouchTest, MarksTwinsWhileDragging)
{
    Put(A, 400);
    Put(B, 400);
    Put({ 3, 3 }, 400, 1);
    Put({ 4, 3 }, 401);
    Press(A);
    Move(C);
    Wait(0.1);
    board->Update();
    EXPECT_EQ(view->marked, (std::vector { B }));
}

TEST_F(TouchTest, ShowsWhatSpecialItemsCanBeUsedOn)
{
    const Position level0 { 0, 0 }, level2 { 1, 0 }, level4 { 2, 0 }, producer { 3, 0 }, locked { 4, 0 },
        seed { 5, 0 };
    const std::vector<std::tuple<int, std::vector<Position>, std::vector<Position>>> cases {
        { 3100, { level2, level4, seed }, { level0, producer } },
        { 5102, { level0, level2, seed }, { level4, producer } },
        { 3202, { producer }, { level0, level2, level4, seed } },
        { 5300, {}, {} },
    };
    Put(level0, 400);
    Put(level2, 402);
    Put(level4, 404);
    Put(producer, TestItem::Producer);
    Put(locked, 402, 1);
    Put(seed, TestItem::Seed);
    for (const auto& [special, marked, dimmed] : cases) {
        SCOPED_TRACE(special);
        view->marked.clear();
        view->dimmed.clear();
        Put(C, special);
        Drag(C, C);
        EXPECT_EQ(view->marked, marked);
        EXPECT_EQ(view->dimmed, dimmed);
    }
}
