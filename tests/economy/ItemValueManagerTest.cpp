#include "economy/ItemValueManager.h"

#include "board/BoardTest.h"

using ItemValueManagerTest = BoardTest;

TEST_F(ItemValueManagerTest, WithoutTablesEachLevelDoubles)
{
    const ItemValueManager values;
    EXPECT_EQ(values.GetBaseDifficultyValue(403), 8);
    EXPECT_EQ(values.GetDifficultyValue(403), 8);
    EXPECT_EQ(values.GetDifficultyRatio(403), 1);
    EXPECT_EQ(values.GetTransactionValue(403), 1);
    EXPECT_FALSE(values.NeedCreateCoverTask(403));
}

TEST_F(ItemValueManagerTest, ValuesFollowTheRootChainsProgress)
{
    ItemValueManager values;
    ModuleSwitch::Instance->NewValueConfig.cloudKey = "Values";
    ModuleSwitch::Instance->NewValueConfig.state = true;
    values.difficultyValues[4]
        = { .rootGroup = 3, .baseValue = 2.5f, .starRate = 0.5f, .values = { 2.5f, 5, 7.5f } };
    values.transactionValues[401] = 3;

    EXPECT_EQ(values.GetBaseDifficultyValue(401), 5);
    EXPECT_EQ(values.GetDifficultyValue(400), 3);
    EXPECT_EQ(values.GetTransactionValue(401), 3);
    board->SetUserMergedInfo(3, 5, 2); // beyond the last value
    EXPECT_EQ(values.GetDifficultyRatio(400), 3);
    EXPECT_EQ(values.GetDifficultyValue(401), 15);
    EXPECT_EQ(values.GetTransactionValue(401), 9);
    EXPECT_EQ(values.GetTransactionValue(402), 30); // without a row, its value
    EXPECT_EQ(values.GetDifficultyValue(502), 4); // an unknown group
    // Each wanted item is rounded up by itself.
    EXPECT_EQ(values.GetTaskStarValue({ { 401, 1 }, { 404, 1 } }), 1 + 3);

    values.coverTaskConfigs[403] = 2;
    Put({ 0, 0 }, 403);
    EXPECT_FALSE(values.NeedCreateCoverTask(403));
    Put({ 0, 1 }, 403);
    EXPECT_TRUE(values.NeedCreateCoverTask(403));
    AddOrder(1, { 403 });
    EXPECT_FALSE(values.NeedCreateCoverTask(403));
}
