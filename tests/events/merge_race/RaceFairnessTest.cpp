#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "events/merge_race/RaceRobot.h"
#include "local_services/cloud/Races.h"

#include <gtest/gtest.h>

namespace {
// Races against robots alone, with the game's own settings.
class RaceFairnessTest : public testing::Test {
protected:
    RaceFairnessTest()
    {
        Random::Seed(1);
        Clock::UseVirtualTime(DateTime { .year = 2026 }.ToTicks());
        const std::string file
            = PROJECT_FOLDER "/content/bundles/datas/gamedatas/texts/settings/MergeRaceSettingData.json";
        settings = Json::parse(Files::Read(file).value(), nullptr, true, true).get<MergeRaceSettingData>();
    }

    // Whether somebody is the first who plays until he has arrived, in sittings with breaks between them. As soak
    // measures it, an order takes him about a minute and has one or two stars.
    bool IsWon(int ordersInSitting, int breakMinutes, int extraStars) const
    {
        const auto kinds = static_cast<int>(settings.robots.size());
        std::vector<RaceRobot> robots;
        for (int seat = 1; seat < settings.roomCapacity; ++seat)
            robots.push_back(
                RaceRobot::Make(settings.robots[seat == 1 ? 0 : Random::Range(1, kinds)], "Kim"));
        int score = 0;
        for (int order = 1; score < settings.totalScore; ++order) {
            for (int second = Random::Range(30, 90); second > 0; --second)
                Drive(robots, 1);
            score += Random::Range(1, 3) + extraStars;
            if (order % ordersInSitting == 0)
                Drive(robots, 60 * breakMinutes);
        }
        return std::ranges::none_of(
            robots, [this](const RaceRobot& robot) { return robot.score >= settings.totalScore; });
    }
    void Drive(std::vector<RaceRobot>& robots, int seconds) const
    {
        Clock::BeginFrame(seconds);
        for (RaceRobot& robot : robots)
            robot.ProcessScore(settings.totalScore);
    }
    int WonOfThousand(int ordersInSitting, int breakMinutes, int extraStars) const
    {
        int won = 0;
        for (int race = 0; race < 1000; ++race)
            won += IsWon(ordersInSitting, breakMinutes, extraStars);
        return won;
    }

    MergeRaceSettingData settings;
};
}

// Whether he has the energy to play on or comes back for every few orders. With the golden ticket, each of them has
// one star more.
TEST_F(RaceFairnessTest, AnEagerPlayerWinsOneRaceOfThreeWithOrWithoutATicket)
{
    for (const auto& [sitting, pause] : { std::pair(100, 0), std::pair(8, 150) }) {
        const int without = WonOfThousand(sitting, pause, 0), with = WonOfThousand(sitting, pause, 1);
        RecordProperty("without" + std::to_string(sitting), without);
        RecordProperty("with" + std::to_string(sitting), with);
        EXPECT_NEAR(without, 300, 60) << sitting;
        EXPECT_LT(with, without + 150) << sitting;
    }
}

TEST_F(RaceFairnessTest, TheSettingsMakeARace)
{
    EXPECT_EQ(settings.roomCapacity, RaceRules {}.seats);
    EXPECT_EQ(settings.totalScore, RaceRules {}.totalScore);
    EXPECT_LE(RaceRules {}.pointsAtOnce, settings.totalScore / 2);
    EXPECT_GE(settings.robots.size(), 2u) << "the first kind is only for the first seat";
    ASSERT_EQ(settings.configs.size(), 2u) << "the calendar has two races";
    for (const auto& config : settings.configs)
        for (const auto& level : config.rewards)
            EXPECT_EQ(level.rewards.size(), 3u) << "places with a prize";
}
