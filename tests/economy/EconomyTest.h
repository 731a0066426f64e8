#pragma once

#include "board/BoardTest.h"
#include "economy/ChainManager.h"
#include "economy/ContainerStoreManager.h"
#include "economy/NewChainManager.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "economy/SubTaskSettingData.h"

#include <optional>

// A player with one chain, by the newer rule: the producer 3 makes the groups 4 and 5. Tests change the
// settings and the order table, then start the managers anew, as a launch of the game does.
class EconomyTest : public BoardTest {
protected:
    EconomyTest()
    {
        settings.isNewRule = true;
        settings.chainTree = { { .containerGroupId = 3,
            .coverGroupId = { 4, 5 },
            .startDisuseLevel = 1,
            .infiniteGroup1 = { 4, 5 } } };
        ModuleSwitch::Instance->ContainerStore.cloudKey = "Store";
        ModuleSwitch::Instance->ContainerStore.state = true;
        SubTaskSettingData::Instance = std::make_shared<SubTaskSettingData>();
        endless.taskValueConfig = { 4, 8, 16, 32 };
        endless.ConfigItems = { { .maxLevel = 100, .levelConfig = { 2, 1 } } };
        Launch();
    }

    // Reads everything from the save again.
    void Launch()
    {
        if (newChains) {
            newChains->SaveUserData();
            oldChains->SaveUserData();
        }
        orders.reset();
        newChains.reset();
        oldChains.reset();
        store.reset();
        store.emplace();
        oldChains.emplace();
        newChains.emplace();
        orders = std::make_unique<MergeTaskManager>(table);
    }
    void LevelUp()
    {
        if (settings.isNewRule)
            newChains->OnLevelUp(false);
        else
            oldChains->OnLevelUp();
        ++user.mergeLevel;
        newChains->OnUpdate();
        oldChains->OnUpdate();
    }
    void Merged(int group, int upToLevel) // in the collection book
    {
        for (int level = 0; level <= upToLevel; ++level)
            board->SetUserMergedInfo(group, level, 2);
    }
    std::vector<int> OrderIds() const
    {
        std::vector<int> ids;
        for (const TaskItemPtr& order : orders->currentTasks)
            ids.push_back(order->id);
        return ids;
    }

    ChainSettingData& settings = *ChainSettingData::Instance;
    NewInfiniteTaskSettingData& endless = EndlessSettings();
    MergeTask table;
    std::optional<ContainerStoreManager> store;
    std::optional<ChainManager> oldChains;
    std::optional<NewChainManager> newChains;

private:
    static NewInfiniteTaskSettingData& EndlessSettings()
    {
        NewInfiniteTaskSettingData::Instance = std::make_shared<NewInfiniteTaskSettingData>();
        return *NewInfiniteTaskSettingData::Instance;
    }
};
