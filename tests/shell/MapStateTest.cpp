#include "shell/MapState.h"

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
