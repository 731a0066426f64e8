#include "board/BoardTest.h"

#include "economy/NewChainManager.h"

#include <gmock/gmock.h>

using LevelTableTest = BoardTest;

TEST_F(LevelTableTest, LevelsBeyondTheTableGetHarderUpToAHundred)
{
    const std::vector<std::pair<int, int>> cases { { 1, 10 }, { 40, 400 }, { 41, 430 }, { 100, 2200 },
        { 250, 2200 } };
    for (const auto& [level, exp] : cases)
        EXPECT_EQ(levels->GetLevelExp(level), exp) << level;
}

TEST_F(LevelTableTest, TheLastLevelsPayAGiftForThePlayersChains)
{
    levels->mergeLevel.levelConfigs.back().rewards
        = { MergeReward::Item(400), { .type = MergeReward::RewardType::Diamond, .count = 5 } };
    EXPECT_EQ(levels->GetLevelReward(39, false)[0].mergeId, 400);

    auto& chains = *ChainSettingData::Instance;
    chains.isNewRule = true;
    chains.chainTree = { { .containerGroupId = 3, .startDisuseLevel = 9 } };
    chains.levelRewards = { { { { 1, 1 } } }, { { { 2, 2 } } } };
    chains.extraRewards = { MergeReward::Item(503, 2) };
    const auto giftContents = [this] {
        const auto rewards = levels->GetLevelReward(40, false);
        EXPECT_EQ(rewards.size(), 2);
        EXPECT_EQ(rewards[0].count, 5);
        EXPECT_EQ(rewards[1].mergeId, 2300);
        std::vector<int> contents;
        for (const auto& product : rewards[1].products)
            contents.push_back(product.mergeId);
        std::ranges::sort(contents);
        return contents;
    };
    EXPECT_EQ(giftContents(), (std::vector { 500, 503, 503 }));

    NewChainManager player;
    player.userData.userChains
        = { { .groupId = 3, .state = NewChainManager::UserChainState::Upgrade, .startLevel = 9 } };
    user.mergeLevel = 9;
    EXPECT_EQ(giftContents(), (std::vector { 302, 302, 500 }));
}

// A save that is beyond a new chain's level already when the chain comes.
TEST_F(LevelTableTest, AChainThatStartsLateGetsAllThatItMissed)
{
    auto& chains = *ChainSettingData::Instance;
    chains.isNewRule = true;
    chains.chainTree = { { .containerGroupId = 3, .startDisuseLevel = 44 } };
    for (int row = 0; row < 10; ++row)
        chains.levelRewards.push_back({ { { row, 1 } } });
    levels->mergeLevel.levelConfigs.resize(20);
    for (const int levelsLate : { 0, 1, 3, 7 }) {
        user.mergeLevel = 44 + levelsLate;
        NewChainManager player;
        player.userData = {};
        player.OnLevelUp(false);
        const MergeReward gift = levels->GetLevelReward(user.mergeLevel, false).back();
        std::vector<int> contents, expected { 500 };
        for (const auto& product : gift.products)
            contents.push_back(product.mergeId);
        for (int row = 0; row <= levelsLate + 1; ++row) // the next level's own row comes with them
            expected.push_back(300 + row);
        EXPECT_THAT(contents, testing::UnorderedElementsAreArray(expected)) << levelsLate;
    }
}
