#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The week challenge: small tasks every day, whose coins add up to the week's rewards.
struct WeekChallengeSettingData : QVSetting {
    static inline LoadedSetting<WeekChallengeSettingData> Instance;
    static void Load();

    enum class ChallengeType : int { UseDiamond, GetStar, DoMerge, FinishTask };

    struct ChallengeItem {
        ChallengeType type = ChallengeType::UseDiamond;
        int needCount = 0;
        MergeRewards rewards;
        int weekCoinCount = 0; // added to the week's coins
        JSON_FIELDS(ChallengeItem, type, needCount, rewards, weekCoinCount)
    };
    struct DayChallenge {
        int dayOfWeek = 0; // Sunday is 0
        std::vector<ChallengeItem> ladder1; // open all at once
        std::vector<ChallengeItem> ladder2; // afterwards, one by one
        MergeRewards dailyReward;
        JSON_FIELDS(DayChallenge, dayOfWeek, ladder1, ladder2, dailyReward)
    };
    struct WeekItem {
        int id = 0; // saved once it is paid: never give a new reward an old number
        int needCount = 0; // week coins
        MergeRewards rewards;
        JSON_FIELDS(WeekItem, id, needCount, rewards)
    };
    struct WeekChallenge {
        std::vector<WeekItem> weekRewards; // by rising needs
        JSON_FIELDS(WeekChallenge, weekRewards)
    };

    int OpenLevel = 10; // player level that opens it
    WeekChallenge weekConfig;
    std::vector<DayChallenge> dayConfig;

    const DayChallenge& GetDayConfig(int dayOfWeek) const; // empty for a day that has none

    JSON_FIELDS_DERIVED(WeekChallengeSettingData, QVSetting, OpenLevel, weekConfig, dayConfig)
};
