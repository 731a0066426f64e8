#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "framework/SingleInstance.h"

#include <map>
#include <optional>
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

namespace GenData {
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
}

// The calendar of timed events. It only knows when each is open; levels and switches are the events' own. An
// event that it does not have is always open.
class ActivityManager : public SingleInstance<ActivityManager> {
public:
    // All its answers are of this moment.
    class ConfigItem {
    public:
        ConfigItem(GenData::ActivityConfig record, int groupSize); // 0 for one that takes no turns

        bool IsActive() const { return Look().isActive; }
        // Of the opening that holds the present moment, or the last one before it.
        Ticks GetStartDate() const { return Look().start; }
        Ticks GetEndDate() const { return Look().end; }
        Ticks GetTimeSpan() const { return GetEndDate() - TimeNow(); } // until its end; negative afterwards
        std::string GetCountdownStr() const;
        int GetOpenDayOfWeek() const; // Sunday is 0

    private:
        struct Opening {
            bool isActive;
            Ticks start, end; // now, for one without an end or before the first
        };
        Opening Look() const;
        Ticks TimeNow() const;

        GenData::ActivityConfig config;
        int turns;
        std::optional<Ticks> first; // none when it is always open
    };

    // Reads the edition's calendar, then has the events made.
    ActivityManager(const QVProject& project, const Action& initActivity);
    void Init(const QVProject& project, const Action& initActivity);

    bool IsActive(std::string_view identifier) const;
    const ConfigItem* GetConfig(std::string_view identifier) const; // null for an unknown one
    Ticks GetEndTicks(std::string_view identifier) const;
    Ticks GetTimeSpan(std::string_view identifier) const; // what is left
    std::string GetCountdownStr(std::string_view identifier) const;
    int GetOpenDayOfWeek(std::string_view identifier) const; // Sunday is 0

private:
    void LoadConfig(const QVProject& project);

    std::map<std::string, ConfigItem, std::less<>> configItems;
};
