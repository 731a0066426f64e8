#include "economy_windows/UINewItem.h"

#include "board_panels/UIMergeLevel.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "merging/MergeDataManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/UIWindow.h"

#include <numeric>

namespace {
TEST(UINewItemTest, RewardsStandInEvenRows)
{
    using Rows = std::vector<int>;
    const std::vector<Rows> expected { { 1 }, { 4 }, { 3, 2 }, { 4, 3 }, { 3, 3, 3 }, { 4, 4, 3 },
        { 5, 4, 4 }, { 5, 5, 5 }, { 4, 4, 4, 4 }, { 5, 5, 5, 5 }, { 5, 4, 4, 4, 4 }, { 5, 5, 5, 5, 5 } };
    for (const Rows& rows : expected)
        EXPECT_EQ(UINewItem::SplitIntoRows(std::accumulate(rows.begin(), rows.end(), 0)), rows);
}

class RewardWindowTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterBoard();
    }
    static void Tap() { Click("UINewItem(Clone)/Board"); }
    void GiveCoins(int count, const char* name)
    {
        GameRewardManager::Instance()
            ->AppendCoins(count, "Test")
            .OnAllComplete([this, name] { log += name; })
            .Show(WindowMode::Pop);
        Play(1);
    }
    std::string log;
};

TEST_F(RewardWindowTest, EachBatchHearsOfItsOwnEnd)
{
    const int before = LocalUser::Current().coins;
    GiveCoins(3, "first ");
    GiveCoins(4, "joined "); // it is still open
    Tap();
    Play(0.1);
    GiveCoins(5, "next "); // while the others fly
    EXPECT_EQ(LocalUser::Current().coins, before + 12);
    Play(4);
    EXPECT_EQ(log, "first joined ");
    Tap();
    Play(4);
    EXPECT_EQ(log, "first joined next ");
    EXPECT_FALSE(UIWindowManager::Instance()->CurrentPop());
}

// Nothing flies to the counter then.
TEST_F(RewardWindowTest, TheCountersAreRightWhenAnotherWindowTakesItsPlace)
{
    GameRewardManager::Instance()->AppendHeart(300, "Test").Show(WindowMode::Pop);
    Play(1);
    UIWindowManager::Instance()->Pop<UIMergeLevel>();
    Play(3);
    EXPECT_EQ(
        Scene::Find("TextHeartCount")->Get<Text>()->Value(), std::to_string(HeartManager::HeartCount()));
}

TEST_F(RewardWindowTest, ItShowsOnlyWhatIsNew)
{
    const auto shown = [] {
        std::vector<std::string> counts;
        const Node* window = UIWindowManager::Instance()->TryGetWindow("UINewItem")->Transform();
        for (const Text* text : window->GetAllInChildren<Text>())
            if (text->GetNode().Name() == "Count" && text->GetNode().IsActiveInHierarchy())
                counts.push_back(text->Value());
        return counts;
    };
    GiveCoins(30, "first ");
    Tap();
    Play(0.3);
    GiveCoins(5, "next ");
    EXPECT_EQ(shown(), std::vector<std::string> { "x5" });
}

// What shows an item is used again, and has shown others before.
TEST_F(RewardWindowTest, WhatFliesHomeIsTheItemThatWasWon)
{
    const auto win = [this](std::initializer_list<int> items) {
        for (int item : items)
            GameRewardManager::Instance()->Append(MergeReward::Item(item), "Test");
        GameRewardManager::Instance()->Show(WindowMode::Pop);
        Play(1);
        Tap();
        Play(0.1);
    };
    win({ 401, 701, 101 });
    Play(4);
    win({ 801 });
    EXPECT_EQ(
        Scene::Find("AgileObject(Clone)/ItemObj(Clone)(Clone)/Normal")->Get<Image>()->GetSprite()->Name(),
        MergeDataManager::Instance()->GetItemIcon(801));
}

TEST_F(RewardWindowTest, ItIsOverWhenAnotherWindowTakesItsPlace)
{
    GiveCoins(3, "first ");
    UIWindowManager::Instance()->Pop<UIMergeLevel>();
    Play(1);
    EXPECT_EQ(log, "first ");
    EXPECT_FALSE(GameRewardManager::Instance()->HasReward());
}

// What comes back from below that, such as the end of rush hour, would lie over the reward.
TEST_F(RewardWindowTest, TheBackKeyClosesNoWindowBelowIt)
{
    UIWindowManager::Instance()->Pop<UIMergeLevel>();
    Play(1);
    GameRewardManager::Instance()->AppendCoins(3, "Test").Show(WindowMode::Normal);
    Play(1);
    Input::PressKey(Key::Back);
    Play(1);
    EXPECT_TRUE(IsShown("UIMergeLevel"));
}

TEST_F(RewardWindowTest, TheGameMayEndWhileRewardsFly)
{
    const int before = LocalUser::Current().coins;
    GiveCoins(30, "first ");
    Tap();
    Play(0.2);
    Stop();
    Start();
    EnterHome();
    EXPECT_EQ(LocalUser::Current().coins, before + 30);
}
}
