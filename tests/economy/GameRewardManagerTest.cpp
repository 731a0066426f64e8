#include "board/BoardTest.h"
#include "ui/UIWindow.h"

#include <limits>

using GameRewardManagerTest = BoardTest;
using RewardType = MergeReward::RewardType;

TEST_F(GameRewardManagerTest, CreditsAtOnceAndShowsTheSums)
{
    GameRewardManager::Rewards shown;
    GameRewardManager::Presentation how;
    GameRewardManager::OnShow = [&](const auto& all, const auto& presentation, WindowMode) {
        shown = all;
        how = presentation;
    };
    rewards->Append(RewardType::Coin, 5, "Test")
        .AppendCoins(7, "Test")
        .AppendItem(MergeReward::Item(403, 3), "Test");
    rewards->Append(RewardType::RacePoint, 9, "Test").Append(RewardType::MergeItem, 1, "Test");
    EXPECT_EQ(user.coins, 112);
    EXPECT_EQ(board->GetRewardItemCount(), 3);

    rewards->BoxId(4).BoxId(0).BoxType(1).Show(WindowMode::Pop);
    GameRewardManager::OnShow = nullptr;
    EXPECT_EQ(shown.coins, 12);
    EXPECT_EQ(shown.items, (std::vector { 403, 403, 403 }));
    EXPECT_EQ(how.boxId, 4);
    EXPECT_EQ(how.boxType, 1);
    EXPECT_TRUE(rewards->HasReward()); // until the window has shown it
    rewards->Finished();
    EXPECT_FALSE(rewards->HasReward());
    EXPECT_EQ(user.coins, 112);
}

TEST_F(GameRewardManagerTest, ADamagedPresentIsStillOne)
{
    constexpr int Most = std::numeric_limits<int>::max();
    MergeReward present = MergeReward::Item(TestItem::Parcel, Most);
    present.products = { { 400, Most } };
    present.Accept("Test");
    EXPECT_GT(board->GetRewardItemCount(), 0);
    EXPECT_EQ(board->GetRewardItemCount(), rewards->GetMergeItems().size());
    for (const auto type : { RewardType::Diamond, RewardType::Coin, RewardType::Star, RewardType::Heart })
        for (int i = 0; i < 2; ++i)
            rewards->Append(type, Most, "Test");
    EXPECT_EQ(std::min({ user.diamond, user.coins, user.star, HeartManager::heartCount }), Most);
    EXPECT_EQ(rewards->GetDiamonds(), Most);
    rewards->Append(RewardType::Exp, Most, "Test");
    EXPECT_GT(user.mergeLevel, 1);
}

TEST_F(GameRewardManagerTest, ACompletedBatchMayStartTheNext)
{
    int completed = 0;
    const auto showNext = [&] {
        ++completed;
        rewards->AppendStars(1, "Test").OnAllComplete([&] { ++completed; });
    };
    rewards->OnAllComplete(showNext);
    EXPECT_THROW(rewards->OnAllComplete(showNext), std::logic_error);
    rewards->Show(WindowMode::Pop); // empty
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(rewards->HasReward());
    rewards->Show(WindowMode::Pop);
    EXPECT_EQ(completed, 2);
    EXPECT_FALSE(rewards->HasReward());
}
