/*
 * Moves producers between the board and their store and checks the state of each store entry, its
 * reward and the counts. Relaunching after a save shows what survives, including a changed
 * configuration and damaged saved text. The tests follow the newer rule, in which an entry holds
 * one producer, except the last, which uses baskets.
 */
#include "economy/EconomyTest.h"

using ContainerStoreManagerTest = EconomyTest;
using State = ContainerStoreManager::ItemState;

namespace {
constexpr Position A { 3, 4 }, B { 0, 0 };
}

TEST_F(ContainerStoreManagerTest, KeepsTheBestProducer)
{
    Put(B, 306);
    Put(A, 306).products = { 400 };
    // Refused as long as the entry has no grid. TryUnlockStoreGrid does not change that for a
    // disused entry; TryAddNewGrid does, but the reward waits until a producer has been stored.
    EXPECT_FALSE(store->MoveToStore(3, A));
    store->SetItemState(3, State::Disused);
    store->TryUnlockStoreGrid();
    EXPECT_FALSE(store->IsActive());
    store->TryAddNewGrid();
    EXPECT_TRUE(store->IsActive());
    EXPECT_FALSE(store->ClaimReward(3));

    EXPECT_TRUE(store->MoveToStore(3, A));
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(At(B), 306);
    // The entry is taken, so the equal producer at B has to stay on the board.
    EXPECT_FALSE(store->MoveToStore(3, B));
    EXPECT_TRUE(store->ClaimReward(3));
    EXPECT_FALSE(store->ClaimReward(3));
    EXPECT_EQ(user.diamond, 101);

    store->SaveUserData();
    Launch();
    EXPECT_EQ(store->GetItemState(3), State::InStore);
    // With the board full the producer cannot come out and stays stored. Freeing A leaves a single
    // place, so it must appear there, still with its products.
    Fill(400);
    EXPECT_FALSE(store->MoveToArea(3));
    board->RemoveAreaItem(A);
    EXPECT_TRUE(store->MoveToArea(3));
    EXPECT_EQ(At(A), 306);
    EXPECT_EQ(board->GetAreaItem(A)->products, (std::vector { 400 }));
    EXPECT_FALSE(store->MoveToArea(3));
    // The reward stays claimed after the relaunch, even though the producer has been stored and
    // taken out since.
    EXPECT_FALSE(store->ClaimReward(3));
    ExpectCountsAreRight();
}

TEST_F(ContainerStoreManagerTest, AProducerStaysInUseWhileItsChainIsShorter)
{
    const auto startWithTopLevel = [this](int level) {
        // The shorter or longer chain is set before the relaunch, because the level is fitted to
        // it when the store loads.
        items->mergeData.groupConfig[3].maxLevel = level;
        store->SaveUserData();
        Launch();
        return store->GetInStoreItem(3)->mergeLevel;
    };
    Put(A, 306);
    store->SetItemState(3, State::NewGrid);
    EXPECT_TRUE(store->MoveToStore(3, A));
    // The stored 306 is used as level 4 and comes out as 304, at B as the first free place. Its
    // real level is not lost: stored again and loaded with a chain of six, it is back at 6.
    EXPECT_EQ(startWithTopLevel(4), 4);
    EXPECT_TRUE(store->MoveToArea(3));
    EXPECT_EQ(At(B), 304);
    EXPECT_TRUE(store->MoveToStore(3, B));
    EXPECT_EQ(startWithTopLevel(6), 6);
}

TEST_F(ContainerStoreManagerTest, AnEntryWithoutProducerStaysWithoutOne)
{
    settings.chainTree = { { .containerGroupId = 0 } };
    Launch();
    store->SaveUserData();
    Launch();
    EXPECT_EQ(store->GetItemState(0), State::Using);
    EXPECT_FALSE(store->IsActive());

    // Older texts have an item of group 0 for "none".
    DB::SetString(ContainerStoreManager::KEY_CONTAINER_DATA,
        R"({"keys": [0], "values": [{"itemState": 0, "rewardState": 0, "item": {"groupId": 0}}]})");
    Launch();
    EXPECT_EQ(store->GetItemState(0), State::Using);
    // Text that cannot be read must not stop the launch; the entry is made from the settings
    // again.
    DB::SetString(ContainerStoreManager::KEY_CONTAINER_DATA, "{broken");
    Launch();
    EXPECT_EQ(store->GetAllStoreGroups(), (std::vector { 0 }));
}

TEST_F(ContainerStoreManagerTest, ByTheOlderRuleABasketHoldsAllProducers)
{
    settings.isNewRule = false;
    Launch();
    Put(A, 302);
    Put(B, 302, 0, true);
    store->SetItemState(3, State::NewGrid);
    // No single place is given, so both pieces are collected. The two 302 merge on the way, and
    // the basket holds one 303.
    EXPECT_TRUE(store->MoveToStore(3, Position::UnAvailablePos));
    EXPECT_EQ(At(A), -1);
    EXPECT_EQ(At(B, true), -1);
    const auto* basket = board->userMergeData->GetContainerBag(3);
    ASSERT_EQ(basket->mergeItemList.size(), 1);
    EXPECT_EQ(basket->mergeItemList[0]->Id(), 303);

    // What returns to the board is the basket as a whole, known by its group number, and it can be
    // stored again in the same way.
    EXPECT_TRUE(store->MoveToArea(3));
    EXPECT_EQ(board->GetAreaItem(B)->containerBagGroupId, 3);
    EXPECT_TRUE(store->MoveToStore(3, Position::UnAvailablePos));
    EXPECT_EQ(At(B), -1);
    ExpectCountsAreRight();
}
