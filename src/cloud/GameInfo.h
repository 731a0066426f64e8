#pragma once

#include "engine/core/Json.h"

#include <string>
#include <vector>

// A client that can be had, and for whom it is.
struct GameVersion {
    int LowVersion = 0, LatestVersion = 0; // the builds that should take it
    std::string UpdateContent, DownLoadUrl;
    std::string VersionChannel; // "" for the usual one
    int Ban = 0, ForceUpdate = 0;

    JSON_FIELDS(
        GameVersion, LowVersion, LatestVersion, UpdateContent, DownLoadUrl, VersionChannel, Ban, ForceUpdate)
};

// A code that the player types in for a present.
struct CloudReward {
    enum class RewardCodeGives { Gold, Heart, Prop, JumpStage, CP, OpenDev };

    std::string RewardCode, Name;
    int CodeType = 0;
    RewardCodeGives RewardType = RewardCodeGives::Gold;
    std::string Value1, Value2; // how much or what
    std::string StartTime, EndTime;
    std::vector<std::string> UserIds; // the players that it is for; none for everybody
    int UseVersion = 0; // the only build that it works in

    JSON_FIELDS(CloudReward, RewardCode, Name, CodeType, RewardType, Value1, Value2, StartTime, EndTime,
        UserIds, UseVersion)
};

// What is kept with the game's information.
struct GameInfoBody {
    std::vector<CloudReward> RewardCodes;

    JSON_FIELDS(GameInfoBody, RewardCodes)
};
