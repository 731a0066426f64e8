#include "board/BoardTest.h"

#include "merging/GameRandom.h"

namespace {
Position AnyCell()
{
    return BoardCells[GameRandom::Range(0, static_cast<int>(BoardCells.size()))];
}

class RandomPlayTest : public BoardTest {
protected:
    void DoAnything(int step);
};
}

void RandomPlayTest::DoAnything(int step)
{
    constexpr std::array rewards { 300, 301, 400, 403, 2000, 6100, 6200, 6301, 6401, 6501, 3100, 3202, 5102,
        5003, 5300, 5400, 5900, 2300 };
    const auto selected = [this] { return board->GetMergeItem(board->SelectPos()); };
    switch (GameRandom::Range(0, 16)) {
    case 0:
    case 1:
    case 2:
    case 3:
    case 4:
        Drag(AnyCell(), AnyCell());
        break;
    case 5:
    case 6:
        DoubleTap(AnyCell());
        break;
    case 7:
        DragToBagButton(AnyCell());
        break;
    case 8:
        MergeReward::Item(rewards[GameRandom::Range(0, rewards.size())]).Accept("Test");
        break;
    case 9:
        board->AddRewardToArea();
        break;
    case 10:
        Wait(GameRandom::Range(0.f, 40.f));
        board->Update();
        break;
    case 11:
        if (selected() && board->CanRemove(*selected()))
            board->RemoveSelectItem();
        break;
    case 12:
        board->GetRemovedItemBack();
        break;
    case 13:
        if (board->IsBagOpen())
            board->CloseMergeBag();
        else if (GameRandom::Range(0, 4) == 0)
            board->OpenMergeBag();
        break;
    case 14:
        if (orders->currentTasks.size() < 3)
            AddOrder(step + 1, { GameRandom::Range(400, 403), GameRandom::Range(400, 403) });
        board->FinishTask(orders->currentTasks.front());
        break;
    case 15:
        board->OneClickMergeAllBagItem(AnyCell());
        board->PopOutBasketItem(3, 0);
        board->StartUnlockGift();
        break;
    }
}

// Whatever a player does, in whatever order, the board stays in order.
TEST_F(RandomPlayTest, KeepsTheBoardInOrder)
{
    auto& bubbles = *NewBubbleSettingData::Instance;
    bubbles.canGenBubbleGroup.groups = { 4, 5 };
    bubbles.bubbleExistTime = 20;
    MergeBaseSettingData::Instance->bubbleInitialProbability = 30;
    for (const Position cell : BoardCells)
        items->bagConfig.lockItems[cell]
            = { .unlockType = MergeBagConfig::UnlockType::ByItem, .mergeId = 401, .price = 1 };
    for (int i = 0; i < 60; ++i)
        board->SetBagLockLevel(BoardCells[i], i < 3 ? i / 2 : 2);

    for (int step = 0; step < 30'000; ++step) {
        SCOPED_TRACE(step);
        HeartManager::heartCount = 100;
        DoAnything(step);
        // The queue must not grow for ever.
        if (board->GetRewardItemCount() > 50)
            board->GetRewardItems().resize(10);
        if (step % 100 == 0)
            ExpectCountsAreRight();
        if (HasFailure())
            return;
    }

    // What is saved is what comes back, but for the bubbles.
    board->SaveUserData();
    const auto loaded = UserMergeData::LoadUserData();
    for (const Position cell : BoardCells)
        if (const auto item = board->GetAreaItem(cell); item && item->groupId >= 0)
            EXPECT_EQ(loaded->mergeItems[cell]->Id(), item->Id()) << cell.ToString();
}
