#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The merge race: a few players, some of them robots, race for points from orders.
struct MergeRaceSettingData : QVSetting {
    static inline LoadedSetting<MergeRaceSettingData> Instance;
    static void Load();

    struct RobotData {
        int interval = 0; // seconds between its steps
        int addScore = 0; // points of a step
        int weight = 0; // percent of its steps that bring points
        int defaultScore = 0; // points at its start
        int finalScore = 0; // points at which it stops
        JSON_FIELDS(RobotData, interval, addScore, weight, defaultScore, finalScore)
    };
    struct RaceRewards {
        std::vector<MergeRewards> rewards; // by rank
        JSON_FIELDS(RaceRewards, rewards)
    };
    struct RaceConfig {
        bool showDoubleFlag = false;
        bool useRewardLevel = false;
        std::vector<RaceRewards> rewards;
        JSON_FIELDS(RaceConfig, showDoubleFlag, useRewardLevel, rewards)
    };

    int openLevel = 0; // player level that opens it
    int openWeek = 0; // weekday; Sunday is 0
    int duration = 0;
    int closeDuration = 0; // minutes
    int roomCapacity = 0; // players in a race
    int scoreMultiple = 0; // score for each point
    int totalScore = 0; // score that ends the race for a player
    int refreshInterval = 0, uiRefreshInterval = 0, roomRefreshInterval = 0; // seconds
    std::vector<int> refreshScores;
    float addRobotDuration = 0, addRobotScore = 0; // when robots join
    std::vector<RobotData> robots;
    bool useRewardLevel = false;
    std::vector<RaceRewards> rewards;
    std::vector<RaceConfig> configs; // for the calendar's two races

    JSON_FIELDS_DERIVED(MergeRaceSettingData, QVSetting, openLevel, openWeek, duration, closeDuration,
        roomCapacity, scoreMultiple, totalScore, refreshInterval, uiRefreshInterval, roomRefreshInterval,
        refreshScores, addRobotDuration, addRobotScore, robots, useRewardLevel, rewards, configs)
};
