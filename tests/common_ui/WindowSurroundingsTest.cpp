#include "common_ui/WindowSurroundings.h"

#include "economy_windows/UIExtraStar.h"
#include "shell/GameTest.h"
#include "tutorial/UIFtue.h"
#include "ui/StateUI.h"

namespace {
class WindowSurroundingsTest : public GameTest {
protected:
    static bool IsDim()
    {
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
    WindowSurroundings::OnShowing(lesson);
    CurrentUI().Pop<UIExtraStar>();
    WindowSurroundings::OnHiding(lesson);
    Play(1.5);
    EXPECT_TRUE(IsDim());
    CurrentUI().ClosePop();
    Play(1.5);
    EXPECT_FALSE(IsDim());
}
