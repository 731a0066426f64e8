#include "economy_windows/UIResPanel.h"

#include "board/MergeLevelManager.h"
#include "economy/GameRewardManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

using RewardType = MergeReward::RewardType;

namespace {
class UIResPanelTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
        bar = &UIWindowManager::Instance()->Get<UIResPanel>();
    }
    std::string Shown(const char* text) const
    {
        return bar->Transform()->FindDeep(text)->Get<Text>()->Value();
    }
    UIResPanel* bar = nullptr;
    LocalUser& user = LocalUser::Current();
};

TEST_F(UIResPanelTest, CountersFollowTheFirstIconAndTheCallerTheLast)
{
    const std::string before = Shown("TextCoinCount");
    user.AddCoin(5000 - user.coins, "Test", false);
    int ends = 0;
    bar->PlayCollectEffect(bar->Transform(), RewardType::Coin, 300, [&ends] { ++ends; });
    Play(0.1);
    EXPECT_EQ(Shown("TextCoinCount"), before);
    Play(6);
    EXPECT_EQ(Shown("TextCoinCount"), "5,000");
    EXPECT_EQ(ends, 1);
}

// What else is paid meanwhile ends the batch that the experience came with.
TEST_F(UIResPanelTest, EachNewLevelIsCelebrated)
{
    const MergeLevelManager& levels = *MergeLevelManager::Instance();
    user.AddMergeExp(levels.GetLevelExp(1), "Test", false);
    bar->PlayCollectEffect(bar->Transform(), RewardType::Exp, 5);
    Play(0.2);
    GameRewardManager::Instance()->AppendStars(1, "Test").Finished();
    EXPECT_TRUE(PlayUntil(6, [] { return IsShown("UILevelUp"); }));
    EXPECT_FALSE(user.waittingShowLevelUp);
}

TEST_F(UIResPanelTest, WhatHasNothingToFlyIsOverAtOnce)
{
    int ends = 0;
    for (const auto& [type, count] : { std::pair(RewardType::MergeItem, 3), std::pair(RewardType::BP, 1),
             std::pair(RewardType::Coin, 0), std::pair(RewardType::Star, 0) })
        bar->PlayCollectEffect(bar->Transform(), type, count, [&ends] { ++ends; });
    EXPECT_EQ(ends, 4);
}

TEST_F(UIResPanelTest, TheLevelRisesEachTimeItsRingIsFull)
{
    const MergeLevelManager& levels = *MergeLevelManager::Instance();
    user.AddMergeExp(levels.GetLevelExp(1) + levels.GetLevelExp(2) + levels.GetLevelExp(3) / 2, "Test", true);
    ASSERT_EQ(user.mergeLevel, 3);
    EXPECT_EQ(Shown("TextLevel"), "1");
    Play(1.3);
    EXPECT_EQ(Shown("TextLevel"), "2");
    Play(2);
    EXPECT_EQ(Shown("TextLevel"), "3");
    const float fill = bar->Transform()->FindDeep("LevelProgress")->Get<Image>()->FillAmount();
    EXPECT_NEAR(fill, 0.5f, 0.05f);
}
}
