#pragma once

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board/NewBubbleSettingData.h"
#include "economy/ChainSettingData.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "support/TestFolder.h"

#include <algorithm>
#include <fmt/format.h>

#include <gtest/gtest.h>

// Items of the test board, by their use. Ids are group × 100 + level.
namespace TestItem {
constexpr int Producer = 300; // 9 items in 3 parts of 30 s: group 4 mostly, sometimes 5; also 301 to 306
constexpr int Plain = 400; // up to 408
constexpr int Other = 500; // up to 505
constexpr int Coins = 2000; // 25 of them; up to 2003
constexpr int Bread = 6000; // made by nothing; up to 6003
constexpr int Chest = 6100; // locked for 60 s, holds two Plain; each level up to 6102 one more
constexpr int Parcel = 6200; // holds one Plain and one Other
constexpr int Auto = 6301; // drops an Other each 60 s, stock of 3
constexpr int Pinata = 6401; // explodes into three Others
constexpr int Seed = 6501; // gives one Plain, then becomes a Bread
}

// A view that remembers what it was told.
class TestView : public MainBoardView {
public:
    bool IsInBagBtnArea(Vec3) override { return isOnBagButton; }
    void ShowBlockTips(const std::string& icon, Position, const std::string&, const std::string&) override
    {
        tips.push_back(icon);
    }
    void ShowTips(const std::string& key) override { tips.push_back(key); }
    void OnItemCountChange() override { ++sortings; }
    void PlayBlockEffect(Position cell, const std::string& effect, bool, bool, Action onComplete) override
    {
        if (effect.starts_with("Effect_MergeBlock") || effect.ends_with("Start")
            || effect == "Effect_CopyCamera")
            marked.push_back(cell);
        onComplete();
    }
    void SetMergeItemAlpha(Position cell, float alpha) override
    {
        if (alpha < 1)
            dimmed.push_back(cell);
    }
    void PlayContainerCdEnd(Position) override { ++recharged; }
    void OpenMergeBag(Action onComplete) override
    {
        whileOpening();
        onComplete();
    }

    bool isOnBagButton = false;
    std::vector<std::string> tips;
    std::vector<Position> marked, dimmed;
    Action whileOpening;
    int sortings = 0;
    int recharged = 0;
};

// A screen whose tutorial and pop-ups a test sets up, and that remembers what was asked of it.
class TestScreen : public MainBoardScreen {
public:
    bool HasPop() const override { return hasPop; }
    void PopGetMoreHeart() override { ++energyOffers; }
    void Ask(const std::string&, const std::string&, Action onYes, Action onNo) override
    {
        (answer ? onYes : onNo)();
    }
    void PopNewContainer(int group, int level, bool isFirst) override
    {
        newContainers.push_back(group * 100 + level);
    }
    void PlayCollect(int index, const TaskItemPtr&, Position from, bool fromBag, bool isLast) override
    {
        if (failsToShow)
            throw std::runtime_error("Nothing can be shown now");
        flights.push_back(fmt::format("{}{}{}", index, fromBag ? "bag" : from.ToString(), isLast ? "!" : ""));
    }
    void OnTaskAdd(const TaskItemPtr& order) override { cards.push_back(order->id); }
    void OnTaskRemoveRefreshTask(int id) override { std::erase(cards, id); }

    bool IsFtueRunning() const override { return step != FtueStep::None; }
    FtueStep GetFtueStep() const override { return step; }
    bool CanFtueTouch(Position cell) const override { return cell == ftueCell; }
    bool CanFtueMergeTo(Position cell) const override { return cell == ftueTarget; }
    void OnFtueStepDone() override { ++ftueSteps; }

    bool hasPop = false;
    bool answer = false;
    bool failsToShow = false;
    int energyOffers = 0;
    std::vector<int> newContainers;
    std::vector<std::string> flights;
    std::vector<int> cards;
    FtueStep step = FtueStep::None;
    Position ftueCell, ftueTarget;
    int ftueSteps = 0;
};

// A playing board with a small set of items, empty at first. The player is at level 10 with energy and money.
class BoardTest : public testing::Test {
protected:
    BoardTest();
    ~BoardTest() override;

    // Free unless a lock is given.
    UserMergeData::MergeItem& Put(Position cell, int mergeId, int lockLevel = 0, bool inBag = false);
    void Fill(int mergeId); // every empty cell
    int At(Position cell, bool inBag = false) const; // item id; -1 for none
    int Count(int mergeId) const; // on the board
    void ExpectCountsAreRight();

    static Touch TouchAt(Position cell);
    void Press(Position cell);
    void Move(Position cell);
    void Release(Position cell);
    void Tap(Position cell); // more than a second after the last touch
    void DoubleTap(Position cell);
    void Drag(Position from, Position to);
    void DragToBagButton(Position from);
    void Wait(double seconds); // without running the board

    TaskItemPtr AddOrder(int id, std::vector<int> wanted, int stars = 10);

    TestFolder folder;
    CountDownManager countDowns;
    std::unique_ptr<MergeDataManager> items;
    std::unique_ptr<MergeLevelManager> levels;
    std::unique_ptr<GameRewardManager> rewards;
    std::unique_ptr<MergeTaskManager> orders;
    std::unique_ptr<MergeLogic> board;
    TestView* view = nullptr;
    TestScreen* screen = nullptr;
    LocalUser& user = LocalUser::Current();
};
