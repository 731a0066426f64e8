/*
 * Sends the random player through decorating the home for 4000 steps. Before each step LeadHome
 * tops up the stars and, if nothing is in the way, leaves a running board and may press the build
 * button. After the step the test checks that no stars went for nothing, that the right room is
 * shown and that the game still responds. Logged errors other than dumps are collected and must be
 * none at the end.
 */
#include "playthrough/Monkey.h"

#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "framework/GameDebug.h"
#include "home/UserRoomManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"

#include <gmock/gmock.h>

namespace {

// Has all the stars it wants, and finds the button for decorating more often than others.
class HomeMonkeyTest : public GameTest {
protected:
    HomeMonkeyTest()
    {
        Log::SetSink([this](bool isError, std::string_view line) {
            if (isError && !line.starts_with("Dump:")) // it has asked for help
                errors.emplace_back(line);
        });
    }
    ~HomeMonkeyTest() override { Log::SetSink(nullptr); }

    static const UIWindow* Pop() { return UIWindowManager::Instance()->CurrentPop(); }
    static int CountPieces()
    {
        std::size_t count = 0;
        for (int room = 0; room <= LocalUser::Current().availableRoomIndex; ++room)
            count += UserRoomManager::Instance()->GetUserRoom(room)->furnitures.size();
        return static_cast<int>(count);
    }
    void LeadHome(int step)
    {
        if (LocalUser::Current().star < 100)
            LocalUser::Current().AddStar(100, "Test", true);
        // With a window open or a flow running it leaves all to the monkey, without the press or
        // the wait below.
        if (Pop() || App::Instance()->GlobalFlowManager().IsRunning())
            return;
        if (MergeLogic::Instance()->IsPlaying())
            MergeLogic::Instance()->HideMergeArea(true);
        const Node* build = Scene::Find("ButtonBuild");
        if (step % 2 == 0 && build && build->IsActiveInHierarchy())
            build->Get<Button>()->Click();
        Play(0.05 * (step % 17));
    }
    static bool ShowsTheRightRoom()
    {
        // Outside the normal flow the map is not asked, and the answer is yes.
        return App::Instance()->Flow() != App::AppFlow::Normal
            || App::Instance()->GetState<MapState>()->GetCurrentRoomIndex()
            == LocalUser::Current().currentViewRoomIndex;
    }

    std::vector<std::string> errors;
};

TEST_F(HomeMonkeyTest, FurnishesRoomAfterRoomAndNeverGetsStuck)
{
    Start();
    EnterHome();
    GameDebug::CloseLog(false);
    Monkey monkey(11, [this](double seconds) { Play(seconds); });
    int stepsWithoutAnswer = 0;
    for (int step = 0; step < 4000; ++step) {
        SCOPED_TRACE(step);
        LeadHome(step);
        // Goes through all four shapes: 180x240 at step 0, 108x192 at 97, 108x240 at 194 and
        // 180x192 at 291.
        if (step % 97 == 0)
            Screen::SetSize(step % 3 ? 108 : 180, step % 2 ? 192 : 240);
        // Read after LeadHome, which may add stars itself. From here on stars may fall only if a
        // piece has come for them.
        const int stars = LocalUser::Current().star, pieces = CountPieces();
        monkey.DoSomething();
        ASSERT_TRUE(LocalUser::Current().star >= stars || CountPieces() > pieces);
        ASSERT_TRUE(ShowsTheRightRoom());
        const bool answers
            = HudManager::IsShowOver() || Pop() || MergeLogic::Instance()->IsPlaying() || IsLoading();
        // One answer resets the count, so it takes 60 silent steps in a row to fail.
        stepsWithoutAnswer = answers ? 0 : stepsWithoutAnswer + 1;
        ASSERT_LT(stepsWithoutAnswer, 60);
    }
    EXPECT_GT(LocalUser::Current().availableRoomIndex, 0);
    EXPECT_THAT(errors, testing::IsEmpty());
}

}
