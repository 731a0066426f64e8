/*
 * Tests how the dim mask and the guard against hurried taps behave when windows follow one
 * another. Lessons, level-ups and ordinary windows are opened in overlapping order, and the checks
 * come after enough game time for the changes to finish.
 */
#include "common_ui/WindowSurroundings.h"

#include "board_panels/UILevelUp.h"
#include "economy_windows/UIExtraStar.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "tutorial/UIFtue.h"
#include "ui/StateUI.h"

namespace {
class WindowSurroundingsTest : public GameTest {
protected:
    static bool IsDim()
    {
        // The mask may not have been made yet, and that counts as not dim.
        const Node* mask = Scene::Find("UIMask(Clone)");
        return mask && mask->IsActiveInHierarchy();
    }
};
}

TEST_F(WindowSurroundingsTest, ALessonLeavesTheWindowThatItLedToOnADimScreen)
{
    Start();
    EnterHome();
    const UIWindow& lesson = CurrentUI().Get<UIFtue>();
    // The lesson is reported by hand as showing and hiding, with the other window opened in
    // between. Its hiding must not take away the mask that the newer window still needs.
    WindowSurroundings::OnShowing(lesson);
    CurrentUI().Pop<UIExtraStar>();
    WindowSurroundings::OnHiding(lesson);
    Play(1.5);
    EXPECT_TRUE(IsDim());
    CurrentUI().ClosePop();
    Play(1.5);
    EXPECT_FALSE(IsDim());
}

// Who taps a producer as fast as he can still sees his new level.
TEST_F(WindowSurroundingsTest, HurriedTapsDoNotCloseWhatComesUnasked)
{
    Start();
    EnterHome();
    LocalUser::Current().AddMergeExp(100, "Test", true);
    UILevelUp::ShowLevelUp();
    const auto tap = [this] {
        Input::FingerDown(0, { 54, 60 });
        Play(0.05);
        Input::FingerUp(0, { 54, 60 });
        Play(0.05);
    };
    // Ten rounds of 0.2 seconds give two seconds of tapping with at most 0.15 seconds between
    // touches, and none may close the window. After a rest of 0.6 seconds one tap does.
    for (int i = 0; i < 10; ++i) {
        Play(0.1);
        tap();
    }
    EXPECT_TRUE(IsShown("UILevelUp"));
    Play(0.6);
    tap();
    Play(1);
    EXPECT_FALSE(IsShown("UILevelUp"));
}

// An event's news may take the place of the new level, under the finger that has just closed it.
TEST_F(WindowSurroundingsTest, ATapTooManyDoesNotCloseWhatANewLevelLeadsTo)
{
    Start();
    EnterHome();
    LocalUser::Current().AddMergeExp(100, "Test", true);
    UILevelUp::ShowLevelUp();
    Play(3);
    // Opened while the level-up is still there, so the test has to wait until this window becomes
    // the active one.
    const Node& window = *CurrentUI().Pop<UIExtraStar>().Transform();
    ASSERT_TRUE(PlayUntil(2, [] { return CurrentUI().IsActive<UIExtraStar>(); }));
    Play(0.5);
    const auto tap = [&] { window.FindDeep("CloseBtn")->Get<Button>()->Click(); };
    // Half a second after the window became active a tap is still ignored; the one a second later
    // closes it.
    tap();
    Play(1);
    EXPECT_TRUE(IsShown("UIExtraStar"));
    tap();
    Play(1);
    EXPECT_FALSE(IsShown("UIExtraStar"));
}
