#pragma once

#include "engine/core/Clock.h"
#include "events/merge_race/MergeRaceSettingData.h"

#include <array>

// Drives a seat that no player takes. Whenever its interval has passed it scores with some luck, also while
// the game is closed.
struct RaceRobot {
    std::string name, head; // as a player could have them
    int score = 0;
    int interval = 0; // seconds
    int addScore = 0;
    int weight = 0; // its luck in percent
    int defaultScore = 0; // which it began with
    int finalScore = 0; // it gets no further
    Ticks createTicks = 0, modifyTicks = 0; // UTC: when it came, and its last chance to score

    JSON_FIELDS(RaceRobot, name, head, score, interval, addScore, weight, defaultScore, finalScore,
        createTicks, modifyTicks)

    static RaceRobot Make(const MergeRaceSettingData::RobotData& kind, std::string name);

    // Whether its score has changed.
    bool ProcessScore(int totalScore);

    // Robots of one race have names from one group.
    using Names = std::array<std::string_view, 4>;
    static const Names& DrawNames();
};
