#include "events/EventList.h"

#include "board_panels/UILevelUp.h"
#include "events/TimeMergeManager.h"
#include "framework/GameBundleManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {
class EventListTest : public GameTest { };
}

// A new level can only be left through what it opens.
TEST_F(EventListTest, AnEventWhoseContentIsOnItsWayKeepsNobody)
{
    using enum TimeMergeManager::GameType;
    Start();
    EnterHome();
    LocalUser::Current().mergeLevel = 30;
    while (!TimeMergeManager::IsActive(TimeMerge))
        Clock::Shift(TicksPerDay);
    ASSERT_FALSE(GameBundleManager::HasLoaded("ui/ui_timemerge"));
    UILevelUp::ShowLevelUp();
    Play(3);
    Click("UILevelUp(Clone)/Board");
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return !IsShown("UILevelUp"); }));
}
