/*
 * Checks when the note about full energy is due, if one is due at all. Each case sets the local
 * clock, reports the minutes until the energy is full, then takes the focus from the game and
 * reads the list of planned notes. Returning to the game empties that list, and a second leaving
 * without new spending plans nothing.
 */
#include "common_ui/notices/NotificationTool.h"

#include "engine/device/Notifications.h"
#include "shell/GameTest.h"
#include "support/RemoteFlags.h"

namespace {
class NotificationToolTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
    }
    void TearDown() override { RemoteFlags::texts.clear(); }

    static void SetHour(int hour, int minute)
    {
        // Keeps the day and moves only the time, by shifting the clock by the difference to the
        // wanted moment.
        const DateTime noon = DateTime::FromTicks(Clock::LocalNow());
        Clock::Shift(
            DateTime { noon.year, noon.month, noon.day, hour, minute }.ToTicks() - Clock::LocalNow());
    }
    // Minutes until the note comes that leaving the game now leaves behind; 0 for none.
    static int MinutesAfterLeaving()
    {
        Scene::SendFocus(false);
        const auto& all = Notifications::All();
        // Ticks are rounded to whole minutes, so the little time that passes between planning and
        // reading does not matter.
        const int minutes = all.empty()
            ? 0
            : static_cast<int>(std::lround((all[0].utcTime - Clock::UtcNow()) / (60. * TicksPerSecond)));
        Scene::SendFocus(true);
        EXPECT_TRUE(Notifications::All().empty());
        return minutes;
    }
};

TEST_F(NotificationToolTest, CallsInTheDaytimeWhenTheEnergyIsFull)
{
    struct Case {
        int hour, minute, minutesToFull, expected;
    };
    // A note comes after 60 minutes at the earliest: 5 becomes 60, and 30 from 20:10 moves to
    // 21:10. From 20:10, 150 minutes lead to 22:40, and from 8:00, 90 lead to 9:30; both bring no
    // note, while 10:01 does.
    for (const Case& spent : { Case { 12, 0, 90, 90 }, { 20, 10, 30, 60 }, { 20, 10, 150, 0 },
             { 8, 0, 90, 0 }, { 9, 0, 61, 61 }, { 12, 0, 5, 60 } }) {
        SetHour(spent.hour, spent.minute);
        NotificationTool::SetHeartMaxMinutes(spent.minutesToFull);
        EXPECT_EQ(MinutesAfterLeaving(), spent.expected) << spent.hour << ":" << spent.minute;
        EXPECT_EQ(MinutesAfterLeaving(), 0); // nothing was spent since
    }

    // It is the last spending that counts, and the time since.
    SetHour(19, 0);
    // Full at 21:00; after half an hour away from the spending, 90 of the 120 minutes are left.
    NotificationTool::SetHeartMaxMinutes(120);
    Clock::Shift(30 * 60 * TicksPerSecond);
    EXPECT_EQ(MinutesAfterLeaving(), 90);
    NotificationTool::SetHeartMaxMinutes(120);
    // Replaces the 120 minutes before it, so the energy is full at 22:30, too late for a note.
    NotificationTool::SetHeartMaxMinutes(180);
    EXPECT_EQ(MinutesAfterLeaving(), 0) << "in the night";

    CloudFlag::Load<RemoteFlags>();
    RemoteFlags::texts["ForceCloseNotification"] = "1";
    NotificationTool::SetHeartMaxMinutes(90);
    EXPECT_EQ(MinutesAfterLeaving(), 0);
}
}
