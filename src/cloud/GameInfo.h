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
    enum class RewardCodeType { EverybodyCanGet, GetOneTime };
    enum class RewardCodeGives { Gold, Heart, Prop, JumpStage, CP, OpenDev };

    std::string RewardCode, Name;
    RewardCodeType CodeType = RewardCodeType::EverybodyCanGet;
    RewardCodeGives RewardType = RewardCodeGives::Gold;
    std::string Value1, Value2; // how much or what
    std::string StartTime, EndTime;
    std::vector<std::string> UserIds; // the players that it is for; none for everybody
    int UseVersion = 0; // the only build that it works in

    JSON_FIELDS(CloudReward, RewardCode, Name, CodeType, RewardType, Value1, Value2, StartTime, EndTime,
        UserIds, UseVersion)
};

// Players of some versions who are to go back to an earlier one.
struct CloudRollBack {
    int FromVersion = 0, ToVersion = 0;
    bool IsOpen = false;
    std::string DebugAccounts, Reason;

    JSON_FIELDS(CloudRollBack, FromVersion, ToVersion, IsOpen, DebugAccounts, Reason)
};

// Something to be told to players in a window.
struct NoticeItem {
    std::string StartDate, EndDate, Name;
    int LowVersion = 0;
    std::string ChannelName;
    int HighVersion = 0;
    std::string DialogType, DialogContent;
    int LevelLimit = 0;
    std::string OKType, OKContent;
    int IsDebug = 0;
    bool IsRead = false;
    int Frequency = 0;

    JSON_FIELDS(NoticeItem, StartDate, EndDate, Name, LowVersion, ChannelName, HighVersion, DialogType,
        DialogContent, LevelLimit, OKType, OKContent, IsDebug, IsRead, Frequency)
};

// Which advertising campaigns bring players who pay how much.
struct UserPrice {
    enum class UserType { None, Organic, ADS, High };

    std::vector<std::string> campaignIds;
    UserType userType = UserType::None;

    JSON_FIELDS(UserPrice, campaignIds, userType)
};

// What is kept with the game's information. The game itself only uses the reward codes.
struct GameInfoBody {
    std::vector<CloudRollBack> RollBacks;
    std::vector<CloudReward> RewardCodes;
    std::vector<NoticeItem> Notices;
    std::vector<UserPrice> UserPrices;

    JSON_FIELDS(GameInfoBody, RollBacks, RewardCodes, Notices, UserPrices)
};
