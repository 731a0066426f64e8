#include "board/BoardTest.h"

#include "economy/NewChainManager.h"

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
    // A chain that starts late gets the rows that it missed.
    player.userData.userChains
        = { { .groupId = 3, .state = NewChainManager::UserChainState::Active, .startLevel = 40 } };
    EXPECT_EQ(giftContents(), (std::vector { 301, 302, 302, 500 }));
}
