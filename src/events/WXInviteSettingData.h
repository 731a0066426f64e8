#pragma once

#include "framework/QVSetting.h"
#include "merging/MergeReward.h"

#include <vector>

// What a player gets for the friends whom he has invited. Nothing loads it: no feature invites friends yet.
struct WXInviteSettingData : QVSetting {
    static inline std::shared_ptr<WXInviteSettingData> Instance;

    struct ConfigItem {
        int InviteCount = 0; // so many friends
        int FriendLevelCount = 0; // and so many levels that they have reached
        MergeReward commonReward;
        JSON_FIELDS(ConfigItem, InviteCount, FriendLevelCount, commonReward)
    };
    std::vector<ConfigItem> InviteList;

    JSON_FIELDS_DERIVED(WXInviteSettingData, QVSetting, InviteList)
};
