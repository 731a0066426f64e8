#include "economy/EliteTaskManager.h"

#include "economy/EconomyTest.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

using EliteTaskManagerTest = EconomyTest;

TEST_F(EliteTaskManagerTest, EachTrackRestsAfterItsOrder)
{
    settings.isNewRule = false;
    user.SetFinishMainChapter(true);
    endless.ConfigItems[0].levelConfig = {};
    for (int id = 1; id <= 4; ++id)
        table.taskItems.push_back({ .id = id, .collects = { { id == 2 ? 401 : 6001, 1 } } });
    table.eliteTaskGroups
        = { { 1, { { 1, {}, { 1 } }, { 2, {}, { 2 } }, { 3, {}, { 3 } } } }, { 2, { { 1, {}, { 4 } } } } };
    oldChains->userData.disusedContainer = { 3 }; // so nobody wants the second group any more
    DB::SetString(ChainManager::DATA_STRING, RecordText(oldChains->userData));
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(1, 4));

    orders->FinishTask(orders->currentTasks[0]);
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(4));
    Wait(6 * 3600 + 1);
    countDowns.Update();
    orders->FinishTask(orders->currentTasks[0]);
    EXPECT_THAT(OrderIds(), ElementsAre(3));
}

TEST_F(EliteTaskManagerTest, WhatNobodyCanServeAnyMoreMakesNobodyRest)
{
    settings.isNewRule = false;
    user.SetFinishMainChapter(true);
    endless.ConfigItems[0].levelConfig = {};
    table.taskItems = { { .id = 1, .collects = { { 401, 1 } } }, { .id = 2, .collects = { { 6001, 1 } } } };
    table.eliteTaskGroups = { { 1, { { 1, {}, { 1 } }, { 2, {}, { 2 } } } } };
    Launch();
    EXPECT_THAT(OrderIds(), ElementsAre(1));
    oldChains->userData.disusedContainer = { 3 };
    EliteTaskManager::Instance()->CheckData();
    EXPECT_THAT(OrderIds(), ElementsAre(2));
    EliteTaskManager::Instance()->CheckData();
    EXPECT_THAT(OrderIds(), ElementsAre(2));
}
