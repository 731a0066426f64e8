#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "framework/SingleInstance.h"

#include <map>
#include <string>
#include <string_view>

struct QVProject;

// The calendar's names of the timed events.
namespace ActivityIdentifier {
inline constexpr std::string_view DayChallenge = "A002"; // not asked for
inline constexpr std::string_view ExtraStar = "A007";
inline constexpr std::string_view WeekChallenge = "A008";
inline constexpr std::string_view MergeRace_1 = "A010";
inline constexpr std::string_view MergeRace_2 = "A011";
inline constexpr std::string_view BattlePass = "B001";
inline constexpr std::string_view HatLottery = "D001";
inline constexpr std::string_view TimeMerge = "E001";
inline constexpr std::string_view TimeMergeChallenge = "E002";
inline constexpr std::string_view MasterBuilder = "E003";
inline constexpr std::string_view JewelMiner = "E004";
inline constexpr std::string_view InfiniteReward = "F002";
inline constexpr std::string_view PiggyBank = "F005";
}

// One event in the calendar: its first opening and how that repeats.
struct ActivityConfig {
    std::string id; // for messages about mistakes
    std::string identifier; // one of ActivityIdentifier
    std::string name; // for the reader
    std::string resBundle; // not read
    int popPriority = 0; // not read
    std::string openDate; // "2024.3.7"; "0" for an event that is always open
    int duration = 0; // days that it stays open
    int interval = 0; // days from one opening to the next; 0 for only one
    int group = 0; // events of one group take turns; 0 for none
    int group_order = 0; // its turn, from 0
    bool byServerDate = false; // by the server's clock in UTC instead of the device's local time
    int openTime = 0; // hour at which it opens
    int endTime = 0; // hour at which it closes on its last day

    JSON_FIELDS(ActivityConfig, id, identifier, name, resBundle, popPriority, openDate, duration, interval,
        group, group_order, byServerDate, openTime, endTime)
};

// The calendar of timed events. It only knows when each is open; levels and switches are the events' own. An
// event that it does not have is always open.
class ActivityManager : public SingleInstance<ActivityManager> {
public:
    class ConfigItem {
    public:
        explicit ConfigItem(ActivityConfig record);

        bool IsActive() const { return isActive; } // as of the last look at the clock
        Ticks GetStartDate() const { return startDate; }
        Ticks GetEndDate(); // looks at the clock when the opening is over
        Ticks GetTimeSpan() const; // until its end; negative afterwards
        std::string GetCountdownStr() const;
        int GetOpenDayOfWeek() const; // Sunday is 0

    private:
        Ticks TimeNow() const;
        void DetectActive();
        void CheckDeactive();
        void DetectOpening(Ticks first);
        int RepeatsSince(Ticks first) const;
        void TakeTurns(Ticks first);

        ActivityConfig config;
        bool isActive = false;
        Ticks startDate = 0, endDate = 0;
    };

    // Reads the edition's calendar, then has the events made.
    ActivityManager(const QVProject& project, const Action& initActivity);
    void Init(const QVProject& project, const Action& initActivity);

    bool IsActive(std::string_view identifier) const;
    ConfigItem* GetConfig(std::string_view identifier); // null for an unknown one
    Ticks GetEndTicks(std::string_view identifier);
    Ticks GetTimeSpan(std::string_view identifier) const; // what is left
    std::string GetCountdownStr(std::string_view identifier) const;
    int GetOpenDayOfWeek(std::string_view identifier) const; // Sunday is 0

private:
    void LoadConfig(const QVProject& project);
    const ConfigItem* Find(std::string_view identifier) const;

    std::map<std::string, ConfigItem, std::less<>> configItems;
    std::map<int, int> groups; // how many events take turns in each
};
