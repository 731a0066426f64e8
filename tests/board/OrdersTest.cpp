#include "board/BoardTest.h"

using OrdersTest = BoardTest;

TEST_F(OrdersTest, TakeFromTheBoardFirstThenFromTheBag)
{
    const auto order = AddOrder(1, { 402, 401, 402 });
    Put({ 0, 0 }, 402, 1);
    Put({ 2, 0 }, 402);
    Put({ 1, 0 }, 401);
    Put({ 5, 5 }, 402, 0, true);
    Put({ 6, 6 }, 402, 0, true);
    EXPECT_TRUE(board->CanFinishTask(402));
    board->SetSelectPos({ 1, 0 });
    board->FinishTask(order);
    EXPECT_EQ(screen->flights, (std::vector<std::string> { "1(1,0)", "0(2,0)", "2bag!" }));
    EXPECT_EQ(At({ 0, 0 }), 402);
    EXPECT_EQ(At({ 6, 6 }, true), 402);
    EXPECT_EQ(user.star, 10);
    EXPECT_TRUE(orders->currentTasks.empty());
    EXPECT_EQ(DB::GetInt("TotalFinishTask"), 1);
    EXPECT_EQ(board->SelectPos(), Position::UnAvailablePos);
    ExpectCountsAreRight();
}

TEST_F(OrdersTest, NothingIsTakenForAnOrderThatIsNotComplete)
{
    const auto order = AddOrder(1, { 402, 402 });
    Put({ 2, 0 }, 402);
    EXPECT_TRUE(board->CanCollect(402));
    EXPECT_FALSE(board->CanFinishTask(402));
    board->FinishTask(order);
    EXPECT_EQ(At({ 2, 0 }), 402);
    EXPECT_EQ(user.star, 0);
    EXPECT_EQ(orders->currentTasks.size(), 1);
}

TEST_F(OrdersTest, TheStripHearsOnlyOfChangesThatMatter)
{
    AddOrder(1, { 402 });
    board->OnItemCountChange();
    const int before = view->sortings;
    Put({ 0, 0 }, 500);
    EXPECT_EQ(view->sortings, before);
    Put({ 1, 0 }, 402);
    EXPECT_EQ(view->sortings, before + 1);
    Put({ 2, 0 }, 500, 1);
    EXPECT_EQ(view->sortings, before + 2);
    EXPECT_TRUE(board->CanUnlockGrid(500));
}

TEST_F(OrdersTest, EachIsCurrentOnce)
{
    AddOrder(1, { 402 });
    orders->AddCurrentTasks({ 1, 77 }, MergeTask::TaskType::Elite);
    EXPECT_EQ(orders->currentTasks.size(), 1);
    EXPECT_EQ(orders->currentTasks[0]->type, MergeTask::TaskType::Main);
    EXPECT_EQ(screen->cards, (std::vector { 1 }));
}

// What is changed on a current order must not come back with the table.
TEST_F(OrdersTest, TheTableStaysAsItIs)
{
    AddOrder(1, { 402 })->rewards[0].count = 99;
    orders->Reload();
    EXPECT_TRUE(orders->currentTasks.empty());
    orders->AddCurrentTasks(1, MergeTask::TaskType::Main);
    EXPECT_EQ(orders->currentTasks[0]->rewards[0].count, 10);
}

TEST_F(OrdersTest, CardsLeaveByTheirOwnOrder)
{
    const auto a = AddOrder(1, { 402 });
    const auto b = AddOrder(2, { 403 });
    Put({ 0, 0 }, 402);
    board->FinishTask(a); // its card leaves when its flights have ended
    orders->FinishDisuseTask(b);
    EXPECT_EQ(screen->cards, (std::vector { 1 }));
    EXPECT_EQ(DB::GetInt("TotalFinishTask"), 1);
}

// The player's items must never go without their price.
TEST_F(OrdersTest, ArePaidWhateverBecomesOfTheShow)
{
    const auto order = AddOrder(1, { 402, 402 });
    Put({ 2, 0 }, 402);
    Put({ 5, 5 }, 402, 0, true);
    screen->failsToShow = true;
    board->FinishTask(order);
    EXPECT_EQ(board->GetAreaItemCount(402), 0);
    EXPECT_EQ(user.star, 10);
    EXPECT_TRUE(orders->currentTasks.empty());
}
