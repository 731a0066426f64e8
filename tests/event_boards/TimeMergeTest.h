#pragma once

#include "board/BoardTest.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeSettingData.h"

// A screen that remembers what it was asked for.
class TestTimeScreen final : public TimeMergeScreen {
public:
    void PopStart() override { pops.emplace_back("start"); }
    void PopAddTime(float) override { pops.emplace_back("more time"); }
    void PopTimeUp() override { pops.emplace_back("time up"); }
    void PopWin() override { pops.emplace_back("won"); }
    void LockResources(bool isLocked) override { isBarLocked = isLocked; }
    bool IsShowingRewards() const override { return hasRewards; }

    std::vector<std::string> pops;
    bool isBarLocked = false, hasRewards = false;
};

// A timed game whose producer gives nothing but the lowest item, Plain.
class TimeMergeTest : public BoardTest {
protected:
    using Flow = TimeMergeLogic::GameFlow;

    TimeMergeTest()
    {
        auto record = std::make_shared<TimeMergeSettingData>();
        record->productItems = { 1 };
        record->productItemCount = 10;
        record->duration = 90;
        record->starScore = { 100, 300 };
        for (const int coins : { 10, 30 })
            record->starRewards.push_back(
                { .mergeRewards = { { .type = MergeReward::RewardType::Coin, .count = coins } } });
        record->itemScore = { 1, 10, 100, 300 };
        record->taskItems = { { { 8 } } }; // out of reach
        record->feverMergeInterval = 1;
        record->feverMergeDuration = 8;
        record->feverReduceInterval = 2;
        record->onceTimeFeverPoint = 50;
        record->reduceFeverPoint = 25;
        record->reduceInterval = 1;
        record->productTimeCount = { 1, 2, 3 };
        record->productInterval = 2;
        settings = record;
        TimeMergeSettingData::Instance = record;
        user.coins = user.timeMergeScore = 0;
    }
    ~TimeMergeTest() override { TimeMergeSettingData::Instance = nullptr; }

    void Open(bool isChallenge = false)
    {
        auto newScreen = std::make_unique<TestTimeScreen>();
        timeScreen = newScreen.get();
        game = std::make_unique<TimeMergeLogic>(
            isChallenge, 0, std::make_unique<MergeView>(), std::move(newScreen));
        game->ShowMergeArea();
    }
    void Begin(bool isChallenge = false)
    {
        Open(isChallenge);
        game->StartGame();
    }
    void Pass(double seconds)
    {
        Clock::BeginFrame(seconds);
        game->Update();
    }
    void RunToTheEnd()
    {
        for (int i = 0; i < 10; ++i)
            game->Update();
    }

    void Put(Position cell, int mergeId) { game->SetMergeItem(cell, BoardItem::Of(mergeId)); }
    int At(Position cell) const
    {
        const auto item = game->GetAreaItem(cell);
        return item ? item->Id() : -1;
    }
    std::size_t Items() const
    {
        return game->AreaItems().CountIf([](const auto& item) { return item && !item->IsHole(); });
    }
    void Drag(Position from, Position to, int finger = 0)
    {
        game->OnTouchBegin(TouchAt(from, finger));
        game->OnTouchMove(TouchAt(to, finger));
        game->OnTouchEnd(TouchAt(to, finger));
    }
    // How many items it gave.
    std::size_t TapProducer()
    {
        const std::size_t before = Items();
        Drag(TimeMergeLogic::ContainerPos, { 3, 4 });
        return Items() - before;
    }
    Touch TouchAt(Position cell, int finger = 0) const
    {
        const Vec3 point = game->GameAreaOffset() + game->GetPos(cell);
        return { .finger = finger, .position = { point.x, point.y } };
    }

    std::shared_ptr<TimeMergeSettingData> settings;
    std::unique_ptr<TimeMergeLogic> game;
    TestTimeScreen* timeScreen = nullptr;
};
