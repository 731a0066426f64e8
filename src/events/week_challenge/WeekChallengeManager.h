#pragma once

#include "engine/core/Clock.h"
#include "events/week_challenge/WeekChallengeSettingData.h"
#include "framework/SingleInstance.h"
#include "shell/PaidTime.h"

#include <string>
#include <vector>

// The week's challenges, which count what the player does. Each day has two ladders: the challenges of the
// first are open all at once, and who has done them gets a present; those of the second follow one by one.
// All bring coins towards the week's rewards. What is done is paid at once; only the day's present waits to be
// taken, and comes by itself when its day ends.
class WeekChallengeManager : public SingleInstance<WeekChallengeManager> {
public:
    static constexpr const char* DB_HasAnalyticsOpen_DayChallenge = "HasAnalyticsOpen_DayChallenge";

    using ChallengeType = WeekChallengeSettingData::ChallengeType;
    using ChallengeItem = WeekChallengeSettingData::ChallengeItem;
    using DayChallenge = WeekChallengeSettingData::DayChallenge;
    using WeekItem = WeekChallengeSettingData::WeekItem;

    struct DayData {
        Ticks startTick = 0, endTick = 0; // local midnights; 0 before there is a day
        std::vector<int> finishIndex; // challenges done of the ladder in play
        int diamondCount = 0, mergeCount = 0, starCount = 0, taskCount = 0; // of today
        bool isFirstLadder = true;
        bool collecedReward = false; // the day's present is paid
        float difficultyTime = 1; // so much fewer stars and orders are needed
        JSON_FIELDS(DayData, startTick, endTick, finishIndex, diamondCount, mergeCount, starCount, taskCount,
            isFirstLadder, collecedReward, difficultyTime)

        bool IsPaid() const { return !finishIndex.empty() || !isFirstLadder; }
        bool HasPresent() const { return !isFirstLadder && !collecedReward; }
    };
    struct WeekData {
        Ticks endTick = 0; // 0 before there is a week
        int weekCoin = 0;
        std::vector<int> collectedReward; // ids of those that are paid
        JSON_FIELDS(WeekData, endTick, weekCoin, collectedReward)

        bool IsPaid() const { return !collectedReward.empty(); }
    };

    WeekChallengeManager();

    DayData dayData;
    WeekData weekData;
    bool waittingPlayWeekGiftEffect = false; // a gift of the week was reached and is still to be shown

    static bool IsOpenAble();
    bool IsActive() const { return IsOpenAble(); }

    // --- The records ---
    void Init(); // reads them again: the save was replaced
    void CheckEnd(); // begins a new day and a new week; once a second
    void TryAnalyticsStart();

    // --- What the player does ---
    void OnUseDiamond(int count);
    void OnGetStar(int count);
    void OnMergeItem();
    void OnFinishTask();
    void CheckAllTask(); // a challenge that has just opened may be done already

    // --- What is shown ---
    const DayChallenge& GetTodayConfig() const { return ConfigOf(dayData); } // of the day that is in play
    std::vector<ChallengeItem> GetPlayingTask() const; // open now
    std::vector<ChallengeItem> GetFinishedTask() const;
    int GetTodayTypeProgress(ChallengeType type) const;
    int GetNeedCount(const ChallengeItem& challenge) const; // today
    std::string GetTaskStr(const ChallengeItem& challenge, bool withPictures = false) const; // what to do
    bool CanGetDailyReward() const { return dayData.HasPresent(); }
    bool CollectedAllWeekGift() const;
    const WeekItem* GetNextWeekChallenge() const; // the first that is not paid; null for none
    const WeekItem* GetLastWeekChallenge(int last) const; // so many before that one
    std::string GetDayTimeStr() const;
    std::string GetWeekTimeStr() const;

    // --- The day's present ---
    void GetDailyChallengeRewrad();
    // Of days that ended before it was taken.
    static bool HasLateReward();
    static void GetLateReward();
    static void OfferLateReward(); // in a quiet moment at home

    // --- Its window was shown once ---
    static bool PopedTipWindow();
    static void OnPopTipWindow();
    static bool NeedPopWindow() { return IsOpenAble() && !PopedTipWindow(); }

    // --- For developers ---
    void OnDev(); // one more, and a challenge of each kind is done
    void DevReset();

private:
    static const DayChallenge& ConfigOf(const DayData& day);
    void LoadData();
    void SaveData() const;
    void ConvertStars();
    void ResetDayData();
    void KeepLateRewards();

    void Count(ChallengeType type, int count);
    void CheckTask(ChallengeType type);
    bool IsPlaying(const ChallengeItem& challenge) const;
    void FinishTask(const ChallengeItem& challenge);
    void MarkFinished(const ChallengeItem& challenge);
    void EndFirstLadder();
    void AddWeekCoins(int count);
    void ShowFinished(const ChallengeItem& challenge);

    PaidTime::OtherDays<DayData> otherDays;
    PaidTime::OtherDays<WeekData> otherWeeks;
};
