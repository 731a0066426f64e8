#include "shell/MapState.h"

#include "economy/DailyRewardManager.h"
#include "framework/App.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {
class MapStateTest : public GameTest { };
}

// Until then no lesson and no offer would come.
TEST_F(MapStateTest, NewLevelThatNobodyHasShownComesInAQuietMoment)
{
    Start();
    EnterHome();
    LocalUser::Current().AddMergeExp(100, "Test", true);
    ASSERT_TRUE(LocalUser::Current().waittingShowLevelUp);
    EXPECT_TRUE(PlayUntil(10, [] { return IsShown("UILevelUp"); }));
    EXPECT_FALSE(LocalUser::Current().waittingShowLevelUp);
}

// Phones keep a game in memory for days.
TEST_F(MapStateTest, ANewDayBeginsWithoutANewStart)
{
    Start();
    EnterHome();
    DailyRewardManager::GetPack(true);
    Play(1);
    ASSERT_FALSE(DailyRewardManager::CanGetFreeReward());
    const int logins = App::TotalLoginCount();
    Clock::Shift(TicksPerDay);
    EXPECT_TRUE(PlayUntil(5, DailyRewardManager::CanGetFreeReward));
    Play(1);
    EXPECT_EQ(App::TotalLoginCount(), logins + 1);
}
