#include "economy/EconomyTest.h"

using ItemChainsTest = EconomyTest;
using State = NewChainManager::UserChainState;
using StoreState = ContainerStoreManager::ItemState;

namespace {
ChainSettingData::ChainTree Tree(int group, int opens, int active = 0, int retires = 0)
{
    return { .containerGroupId = group,
        .startDisuseLevel = opens,
        .finishDisuseLevel = retires,
        .activeLevel = active };
}
}

TEST_F(ItemChainsTest, LevelsMoveChainsOn)
{
    newChains.reset();
    DB::DeleteKey(NewChainManager::DATA_STRING);
    user.mergeLevel = 4;
    settings.chainTree = { Tree(3, 1, 5), Tree(6, 5), Tree(9, 0), Tree(12, -1), Tree(63, 1, 2, 5) };
    Launch();
    EXPECT_EQ(newChains->GetCurrentChains(), (std::vector { 3, 9, 63 }));
    EXPECT_EQ(newChains->GetLastestGroup(), 3);

    LevelUp();
    const auto& chains = newChains->userData.userChains;
    const std::vector expected { State::Active, State::Upgrade, State::Upgrade, State::None, State::Disuse };
    for (std::size_t i = 0; i < expected.size(); ++i)
        EXPECT_EQ(chains[i].state, expected[i]) << chains[i].groupId;
    EXPECT_EQ(newChains->GetLastestGroup(), 6);

    Launch();
    EXPECT_EQ(newChains->GetCurrentChains(), (std::vector { 3, 6, 9 }));
}

TEST_F(ItemChainsTest, AChainRetiresWhenNothingIsOrderedAndItsProducerIsAtTheTop)
{
    settings.chainTree[0].finishDisuseLevel = 11;
    Merged(3, 6);
    const auto order = AddOrder(1, { 401 });
    LevelUp();
    EXPECT_EQ(newChains->userData.userChains[0].state, State::Disuse);
    orders->FinishTask(order);
    LevelUp();
    EXPECT_TRUE(newChains->IsDisusedItem(4));
    EXPECT_EQ(store->GetItemState(3), StoreState::Disused);
    LevelUp();
    EXPECT_EQ(store->GetItemState(3), StoreState::Unlock);
    Launch();
    EXPECT_TRUE(newChains->IsDisusedItem(3));
    EXPECT_EQ(store->GetItemState(3), StoreState::Disused); // the store was not saved
}

TEST_F(ItemChainsTest, BetterProducersMakeAChainEasier)
{
    items->mergeData.containerConfig[302].products = { { 401, 60 }, { 501, 40 } }; // worth 1.2, not 8 / 9
    Merged(3, 1);
    newChains->OnContainerLevelUp(3);
    EXPECT_FLOAT_EQ(newChains->GetDifficultScore(3), 8 / 9.f / 1.2f);
    EXPECT_FLOAT_EQ(newChains->GetAverangeDifficult(), 8 / 9.f / 1.2f);
    EXPECT_EQ(newChains->GetDifficultScore(4), 1);

    Merged(3, 6); // there is no level after this one
    newChains->OnContainerLevelUp(3);
    EXPECT_FLOAT_EQ(newChains->GetDifficultScore(3), 8 / 9.f / 1.2f);
}

TEST_F(ItemChainsTest, LaterOrdersAreHandedOutOnce)
{
    settings.chainTree[0].taskItemLater = { { .id = 1 }, { .id = 2 } };
    EXPECT_EQ(newChains->GetLaterTaskItem()->id, 1);
    newChains->OnUpdate();
    Launch();
    EXPECT_EQ(newChains->GetLaterTaskItem()->id, 2);
    EXPECT_EQ(newChains->GetLaterTaskItem(), nullptr);
}

// --- The older rule ---

TEST_F(ItemChainsTest, ByTheOlderRuleARetiringChainHandsOver)
{
    settings.isNewRule = false;
    settings.chainTree = { { .containerGroupId = 3,
                               .coverGroupId = { 4 },
                               .startDisuseLevel = 5,
                               .finishDisuseLevel = 11,
                               .nextGroupId = 63,
                               .difficultScore = { 1, 2, 3 } },
        { .containerGroupId = 6, .startDisuseLevel = 5, .finishDisuseLevel = 30, .nextGroupId = 64 } };
    Launch();
    EXPECT_EQ(oldChains->GetLastestGroup(), 17);
    LevelUp();
    EXPECT_EQ(oldChains->GetCurrentState(), ChainManager::DisuseState::Fast);
    EXPECT_EQ(oldChains->GetFinishLevel(), 13);
    LevelUp(); // the other has to wait
    EXPECT_EQ(oldChains->GetCurrentDisuseGroup(), 3);

    const auto kept = AddOrder(1, { 401 });
    EXPECT_FALSE(oldChains->EndDisuseChain(3, 5));
    EXPECT_TRUE(oldChains->EndDisuseChain(3, 6));
    EXPECT_FALSE(oldChains->EndDisuseChain(3, 6));
    EXPECT_EQ(oldChains->GetCurrentChains(), (std::vector { 0, 6, 9, 15, 17, 63 }));
    EXPECT_EQ(rewards->GetMergeItems(), (std::vector { 6303, 5400 }));
    EXPECT_TRUE(oldChains->IsDisuseTask(*kept));
    EXPECT_FALSE(oldChains->IsRealDisuseTask(*kept));
    LevelUp(); // its place in the store opens, and orders for it end
    EXPECT_TRUE(orders->currentTasks.empty());

    Merged(4, 7);
    EXPECT_EQ(oldChains->GetDifficultScore(4), 3);
}
