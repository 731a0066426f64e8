#include "board_panels/UIContainerStore.h"

#include "board/MergeLevelManager.h"
#include "board/MergeTaskManager.h"
#include "board_panels/UILevelUp.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "merging/MergeDataManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <algorithm>

using ItemState = ContainerStoreManager::ItemState;

namespace {
class UIContainerStoreTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterBoard();
        board = MergeLogic::Instance();
        // The first chain that ever retires, with the best producer that there is.
        const auto& chains = ChainSettingData::Instance->chainTree;
        const auto retires = [](const auto& chain) { return chain.finishDisuseLevel > 0; };
        const auto chain = std::ranges::find_if(chains, retires);
        ASSERT_NE(chain, chains.end());
        group = chain->containerGroupId;
        topLevel = MergeDataManager::Instance()->GetGroupMaxLevel(group);
        LocalUser::Current().mergeLevel = chain->finishDisuseLevel - 1;
        MergeTaskManager::Instance()->currentTasks.clear();
        for (const Position cell : BoardCells)
            board->RemoveAreaItem(cell);
        board->SetMergeItem({ 3, 3 }, group, topLevel);
        board->SetUserMergedInfo(group, topLevel, 2);
    }
    static void LevelUp()
    {
        LocalUser& player = LocalUser::Current();
        player.AddMergeExp(
            MergeLevelManager::Instance()->GetLevelExp(player.mergeLevel) - player.mergeExp, "Test", true);
    }
    ItemState State() const { return ContainerStoreManager::Instance()->GetItemState(group); }
    void Click(const char* button)
    {
        place->FindDeep(button)->Get<Button>()->Click();
        Play(1);
    }
    bool IsOnAnyBoard() const { return !board->GetItemPosByGroup(group, false).empty(); }

    MergeLogic* board = nullptr;
    const Node* place = nullptr; // in the store
    int group = -1, topLevel = 0;
};
}

// In the game's own content.
TEST_F(UIContainerStoreTest, AChainRetiresAndItsProducerFindsItsPlace)
{
    LevelUp();
    EXPECT_EQ(State(), ItemState::Disused);
    LevelUp();
    EXPECT_EQ(State(), ItemState::Unlock);
    UILevelUp::ShowLevelUp();
    Play(2);
    EXPECT_TRUE(Scene::Find("ItemObj_ContainerStore")->IsActive());
    CurrentUI().ClosePop();
    Play(1);
    EXPECT_EQ(State(), ItemState::NewGrid);

    const Node* store = CurrentUI().Pop<UIContainerStore>().Transform();
    Play(1);
    place = store->FindDeep("Content")->Children().at(1).get(); // the first one is copied for the others
    const int diamonds = LocalUser::Current().diamond;
    Click("ButtonReward"); // too early
    EXPECT_EQ(LocalUser::Current().diamond, diamonds);
    Click("ButtonIn");
    EXPECT_EQ(State(), ItemState::InStore);
    EXPECT_FALSE(IsOnAnyBoard());
    EXPECT_FALSE(place->FindDeep("ButtonIn")->IsActive());
    Click("ButtonReward");
    EXPECT_EQ(LocalUser::Current().diamond, diamonds + ChainSettingData::Instance->inStoreReward);
    EXPECT_FALSE(place->FindDeep("ButtonReward")->IsActive());

    Click("ImageBg");
    EXPECT_EQ(State(), ItemState::OutStore);
    EXPECT_TRUE(IsOnAnyBoard());
}

// On the board, nobody could see it.
TEST_F(UIContainerStoreTest, AProducerOfALevelThatTheContentLacksStaysThere)
{
    board->RemoveAreaItem({ 3, 3 });
    ContainerStoreManager& manager = *ContainerStoreManager::Instance();
    manager.SetItemState(group, ItemState::InStore);
    manager.SetInStoreItem(group, BoardItem::Of(group * 100 + topLevel + 1));
    const Node* store = CurrentUI().Pop<UIContainerStore>().Transform();
    Play(1);
    place = store->FindDeep("Content")->Children().at(1).get();
    Click("ImageBg");
    EXPECT_FALSE(IsOnAnyBoard());
    EXPECT_TRUE(manager.GetInStoreItem(group));
}
