#include "board/BoardTest.h"

#include "economy/ContainerStoreManager.h"

using SellingTest = BoardTest;

namespace {
constexpr Position A { 3, 4 };
}

TEST_F(SellingTest, SellsAndTakesBack)
{
    auto& item = Put(A, 403);
    board->SetSelectPos(A);
    board->RemoveSelectItem();
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(user.coins, 108);

    Put(A, 500); // something landed there
    board->GetRemovedItemBack();
    EXPECT_EQ(board->GetAreaItem(A).get(), &item);
    EXPECT_EQ(user.coins, 100);
    EXPECT_TRUE(board->HasRewardItem(500));
    EXPECT_EQ(board->SelectPos(), Position::UnAvailablePos);
    ExpectCountsAreRight();

    board->SetSelectPos({ 0, 0 });
    board->GetRemovedItemBack();
    EXPECT_EQ(At({ 0, 0 }), -1);

    // A basket stays where it is.
    board->SetSelectPos(A);
    board->RemoveSelectItem();
    Put(A, 5400);
    board->GetRemovedItemBack();
    EXPECT_EQ(At(A), 5400);
    EXPECT_EQ(Count(403), 1);
}

// What he has bought with the coins would be free.
TEST_F(SellingTest, TakesBackOnlyForTheCoins)
{
    Put(A, 403);
    board->SetSelectPos(A);
    board->RemoveSelectItem();
    user.coins = 7;
    board->GetRemovedItemBack();
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(user.coins, 7);
    user.coins = 8;
    board->GetRemovedItemBack();
    EXPECT_EQ(At(A), 403);
    EXPECT_EQ(user.coins, 0);
}

// A chain can't be finished without the producers that came in a gift.
TEST_F(SellingTest, TakingBackLeavesAGiftWhatItHolds)
{
    Put(A, 403);
    board->SetSelectPos(A);
    board->RemoveSelectItem();
    Put(A, 2301).products = { 302, 500 };
    board->GetRemovedItemBack();
    board->AddRewardToArea();
    ASSERT_EQ(At({ 0, 0 }), 2301);
    EXPECT_EQ(board->GetAreaItem({ 0, 0 })->products, (std::vector { 302, 500 }));
}

TEST_F(SellingTest, KeepsWhatThePlayerNeeds)
{
    const auto canSell = [this](int mergeId) { return board->CanRemove(Put(A, mergeId)); };
    EXPECT_TRUE(canSell(403));
    EXPECT_TRUE(canSell(3000));
    for (const int kept : { TestItem::Coins, TestItem::Chest, TestItem::Parcel, 3100, 5003, 5400 })
        EXPECT_FALSE(canSell(kept)) << kept;
    EXPECT_FALSE(board->CanRemove(Put(A, 403, 1)));

    // Base producers: not before level 11, not while they rest, only once a better one was made, and never
    // the best that is left.
    board->SetUserMergedInfo(3, 6, 2);
    Put({ 0, 0 }, 306);
    EXPECT_FALSE(canSell(302));
    user.mergeLevel = 11;
    EXPECT_TRUE(canSell(302));
    EXPECT_FALSE(canSell(306));
    Put(A, 302).containerCdPart = { 1 };
    EXPECT_FALSE(board->CanRemove(*board->GetAreaItem(A)));
    const auto better = board->GetAreaItem({ 0, 0 });
    board->RemoveAreaItem({ 0, 0 });
    EXPECT_FALSE(canSell(302));
    Put({ 0, 0 }, 302);
    EXPECT_FALSE(canSell(305));
    EXPECT_TRUE(canSell(302));
    board->RemoveAreaItem({ 0, 0 });
    ContainerStoreManager store;
    store.SetItemState(3, ContainerStoreManager::ItemState::InStore);
    store.SetInStoreItem(3, better);
    EXPECT_TRUE(canSell(302));
}
