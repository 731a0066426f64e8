#include "event_boards/TimeMergeLogic.h"

#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "shell/StartGame.h"
#include "soak/HeadlessGame.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

#include <map>

namespace {
using Flow = TimeMergeLogic::GameFlow;

// Somebody who sees the game for the first time: he merges what could become what is wanted, the first pair that
// he sees, and taps the producer when that is little. Fever comes to him by chance.
class FirstTry {
public:
    explicit FirstTry(double secondsForAMove)
        : pace(secondsForAMove)
    {
    }

    // How many rewards he has earned.
    int Play()
    {
        game.ShowMergeArea();
        game.StartGame();
        while (game.CurrentFlow() == Flow::Playing) {
            Move();
            Clock::BeginFrame(pace * Random::Range(0.7f, 1.4f));
            game.Update();
        }
        return game.userMergeData->GetLevel();
    }

private:
    void Move()
    {
        constexpr int Crowded = 10;
        const auto [from, to] = FindPair();
        if (from.IsAvailable() && (items > Crowded || Random::Value() < 0.6))
            Touch(from, to);
        else
            Touch(TimeMergeLogic::ContainerPos, TimeMergeLogic::ContainerPos);
    }
    std::pair<Position, Position> FindPair()
    {
        std::map<int, std::vector<Position>> byId;
        items = 0;
        for (const Position cell : game.AreaItems().Cells())
            if (const auto item = game.GetAreaItem(cell)) {
                byId[item->Id()].push_back(cell);
                ++items;
            }
        int wanted = 0;
        for (int slot = 0; slot < TimeMergeData::TaskSlots; ++slot)
            wanted = std::max(wanted, game.userMergeData->GetCollectItemId(slot));
        std::erase_if(byId, [this, wanted](const auto& same) {
            constexpr int Full = 30; // then anything that makes room
            return same.second.size() < 2 || (same.first >= wanted && items < Full);
        });
        if (byId.empty())
            return { Position::UnAvailablePos, Position::UnAvailablePos };
        const auto& same = std::next(byId.begin(), Random::Range(0, static_cast<int>(byId.size())))->second;
        return { same.back(), same.front() };
    }
    void Touch(Position from, Position to)
    {
        const auto at = [this](Position cell) {
            const Vec3 point = game.GameAreaOffset() + game.GetPos(cell);
            return ::Touch { .position = { point.x, point.y } };
        };
        game.OnTouchBegin(at(from));
        if (from != to)
            game.OnTouchMove(at(to));
        game.OnTouchEnd(at(to));
    }

    const double pace;
    int items = 0;
    TimeMergeLogic game { false, 0, std::make_unique<MergeView>(), std::make_unique<TimeMergeScreen>() };
};
}

// With the real numbers.
TEST(TimeMergeBalanceTest, MostEarnAStarAtOnceAndFewAllThree)
{
    constexpr int Players = 40;
    const TestFolder folder;
    HeadlessGame managers(DefaultOptions().contentFolder, folder / "");
    Random::Seed(7);
    std::map<double, std::pair<int, int>> earned; // one star, all three
    for (const double pace : { 1.3, 0.9, 0.6 })
        for (int i = 0; i < Players; ++i) {
            const int rewards = FirstTry(pace).Play();
            earned[pace].first += rewards >= 1;
            earned[pace].second += rewards >= 2;
        }
    for (const auto& [pace, players] : earned)
        RecordProperty("seconds " + std::to_string(pace),
            std::to_string(players.first) + " and " + std::to_string(players.second));
    EXPECT_GT(earned[1.3].first, Players * 3 / 4);
    EXPECT_EQ(earned[0.9].first, Players);
    EXPECT_LT(earned[0.9].second, Players / 4);
    EXPECT_GT(earned[0.6].second, Players / 2);
}
