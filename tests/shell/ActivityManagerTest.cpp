/*
 * Checks which events of a calendar are open at a given time. Each test writes its events as a
 * configuration into a content folder, has Open load them through the real bundle code, and asks
 * the ActivityManager. Time comes from the virtual clock: SetTime chooses it before the calendar
 * is opened, and Clock::Shift moves it while the calendar is in use.
 */
#include "shell/ActivityManager.h"

#include "engine/Engine.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationManager.h"
#include "framework/QVProject.h"
#include "framework/Resources.h"
#include "support/ContentSet.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

constexpr DateTime FirstDay { .year = 2026, .month = 3, .day = 2 }; // a Monday

// A calendar with these events, looked at on a day and an hour after the first day's midnight.
class CalendarTest : public testing::Test {
protected:
    ~CalendarTest() override { GameBundleManager::Shutdown(); }

    void SetTime(int day, int hour)
    {
        // Day 3 and hour 21, for example, give 5 March, 21:00.
        Clock::UseVirtualTime(FirstDay.ToTicks() + day * TicksPerDay + hour * 3600 * TicksPerSecond);
    }
    // Builds the calendar anew, so a reference from an earlier call is no longer valid. The old
    // calendar goes before its bundles are shut down, and the content is written before anything
    // is loaded from it.
    ActivityManager& Open(const std::string& records)
    {
        calendar.reset();
        GameBundleManager::Shutdown();
        ContentSet({ { "ActivityConfig7", "{\"values\":[" + records + "]}" } }).WriteTo(folder / "content");
        Files::Write(folder / "content/start", BundleWriter("start").Bytes());
        Resources::Clear();
        BundleStructure::Reload();
        Application::SetFolders(folder / "data", folder / "content");
        GameBundleManager::OpenPackedBundles();
        LocalizationManager::Load(); // which has no words
        QVProject project;
        // The code chooses the configuration, so it must match the number in "ActivityConfig7".
        project.code = 7;
        return calendar.emplace(project, [] {});
    }

    TestFolder folder;
    std::optional<ActivityManager> calendar;
};

TEST_F(CalendarTest, RepeatedOpeningsFollowTheirDaysAndHours)
{
    const char* event
        = R"({"identifier":"A","openDate":"2026.3.2","duration":3,"interval":7,"openTime":10,"endTime":22})";
    struct Case {
        int day, hour;
        bool isOpen;
        // Counted from the first day. 0 means that there is no end to check yet.
        int endDay;
    };
    // Three days from day 0 at 10:00 reach to day 3 at 22:00. On day 7 at 9:00 the next opening
    // has not begun, so the end is still that of the last one, and from 10:00 it is day 7 + 3 =
    // 10.
    for (const auto& [day, hour, isOpen, endDay] :
        std::initializer_list<Case> { { 0, 9, false, 0 }, { 0, 11, true, 3 }, { 3, 21, true, 3 },
            { 3, 23, false, 3 }, { 7, 9, false, 3 }, { 8, 12, true, 10 } }) {
        SetTime(day, hour);
        ActivityManager& events = Open(event);
        EXPECT_EQ(events.IsActive("A"), isOpen) << day << " " << hour;
        if (endDay > 0) {
            EXPECT_EQ(events.GetConfig("A")->GetStartDate() % TicksPerDay, 10 * 3600 * TicksPerSecond);
            // The division drops the hour of the end and leaves the number of the day.
            EXPECT_EQ((events.GetEndTicks("A") - FirstDay.ToTicks()) / TicksPerDay, endDay);
        }
    }
}

TEST_F(CalendarTest, EventsOpenAndCloseWhileTheGameRuns)
{
    SetTime(1, 0);
    // It is 3 March. "Once" lasts from 2 to 4 March, which leaves one day, and "Weekly" opens on 4
    // March for a day and again on the 11th.
    ActivityManager& events = Open(R"({"identifier":"Once","openDate":"2026.3.2","duration":2},
        {"identifier":"Always","openDate":"0"}, {"identifier":"Later","openDate":"2026.4.1"},
        {"identifier":"Weekly","openDate":"2026.3.4","duration":1,"interval":7})");
    const auto open = [&events] {
        std::string names;
        for (const char* name : { "Once", "Always", "Later", "Weekly", "Unknown" })
            names += events.IsActive(name) ? std::string(name) + " " : "";
        return names;
    };
    // An event that the calendar does not list counts as open.
    EXPECT_EQ(open(), "Once Always Unknown ");
    EXPECT_EQ(events.GetCountdownStr("Once"), "1d 0h");
    EXPECT_EQ(events.GetOpenDayOfWeek("Once"), 1);
    // The calendar is not opened again here: it has to notice by itself that time goes on.
    Clock::Shift(TicksPerDay);
    EXPECT_EQ(open(), "Always Weekly Unknown ");
    EXPECT_LE(events.GetTimeSpan("Once"), 0);
    Clock::Shift(TicksPerDay);
    EXPECT_EQ(open(), "Always Unknown ");
    Clock::Shift(6 * TicksPerDay);
    EXPECT_EQ(open(), "Always Weekly Unknown ");
}

TEST_F(CalendarTest, EventsOfAGroupTakeTurns)
{
    // Alone, each of these would be open without a break, as duration and interval are both 7. The
    // group makes them follow each other by their order, so week 1 belongs to B and week 3 to A
    // again.
    const char* events = R"(
        {"identifier":"A","openDate":"2026.3.2","duration":7,"interval":7,"group":3,"group_order":0},
        {"identifier":"B","openDate":"2026.3.2","duration":7,"interval":7,"group":3,"group_order":1},
        {"identifier":"C","openDate":"2026.3.2","duration":7,"interval":7,"group":3,"group_order":2})";
    for (int week = 0; week < 4; ++week) {
        SetTime(week * 7 + 2, 0);
        const ActivityManager& calendarOfWeek = Open(events);
        std::string open;
        for (const char* name : { "A", "B", "C" })
            open += calendarOfWeek.IsActive(name) ? name : "";
        EXPECT_EQ(open, std::string(1, "ABCA"[week]));
    }
}

TEST_F(CalendarTest, WhatComesBeforeAMistakeCounts)
{
    SetTime(1, 0);
    const std::string first = R"({"identifier":"A","openDate":"2027.1.1"},)";
    // The first mistake is a missing date, the second a date that does not exist. Either ends the
    // reading, but the record before it is kept.
    for (const char* mistake : { R"({"identifier":"A"})", R"({"identifier":"B","openDate":"2026.2.30"})" }) {
        ActivityManager& events = Open(first + mistake);
        EXPECT_TRUE(events.GetConfig("A"));
        EXPECT_FALSE(events.GetConfig("B"));
    }
    // Here the text as a whole is no JSON, so there is no earlier record to keep.
    EXPECT_FALSE(Open("no events").GetConfig("A"));
}

}
