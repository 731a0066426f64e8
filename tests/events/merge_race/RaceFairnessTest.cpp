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

    // Whether somebody is among the first three who plays for 30 minutes, in sittings with breaks between
    // them. As soak measures it, an order takes him about two minutes and has two or three stars.
    bool IsWon(int sittingMinutes, int breakMinutes, int extraStars) const
    {
        const auto kinds = static_cast<int>(settings.robots.size());
        std::vector<RaceRobot> robots;
        for (int seat = 1; seat < settings.roomCapacity; ++seat)
            robots.push_back(
                RaceRobot::Make(settings.robots[seat == 1 ? 0 : Random::Range(1, kinds)], "Kim"));
        int score = 0;
        double nextOrder = Random::Range(1.f, 3.f);
        for (int minute = 1; minute <= 30; ++minute) {
            constexpr int Step = 5; // seconds, less than any robot needs for a point
            for (int second = 0; second < 60; second += Step)
                Drive(robots, Step);
            if (minute % sittingMinutes == 0)
                Drive(robots, 60 * breakMinutes);
            const auto arrived = std::ranges::count_if(
                robots, [this](const RaceRobot& robot) { return robot.score >= settings.totalScore; });
            if (arrived >= 3)
                return false;
            for (; nextOrder <= minute; nextOrder += Random::Range(1.f, 3.f))
                score += Random::Range(1, 4) + Random::Range(0, 2) + extraStars;
            if (score >= settings.totalScore)
                return true;
        }
        return false;
    }
    void Drive(std::vector<RaceRobot>& robots, int seconds) const
    {
        Clock::BeginFrame(seconds);
        for (RaceRobot& robot : robots)
            robot.ProcessScore(settings.totalScore);
    }
    int WonOfThousand(int sittingMinutes, int breakMinutes, int extraStars) const
    {
        int won = 0;
        for (int race = 0; race < 1000; ++race)
            won += IsWon(sittingMinutes, breakMinutes, extraStars);
        return won;
    }

    MergeRaceSettingData settings;
};
}

// With the golden ticket, each order has one star more.
TEST_F(RaceFairnessTest, HalfAnHourWinsEveryOtherRaceWithOrWithoutATicket)
{
    for (const auto& [sitting, pause] : { std::pair(30, 0), std::pair(10, 300) }) {
        const int without = WonOfThousand(sitting, pause, 0), with = WonOfThousand(sitting, pause, 1);
        RecordProperty("without" + std::to_string(sitting), without);
        RecordProperty("with" + std::to_string(sitting), with);
        EXPECT_NEAR(without, 500, 80) << sitting;
        EXPECT_LT(with, without + 100) << sitting;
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
