#include "shell/UILoading.h"

#include "shell/GameTest.h"
#include "ui/StateUI.h"

namespace {
class UILoadingTest : public GameTest { };
}

TEST_F(UILoadingTest, AsksNoLongerWhetherToSkipWhatHasArrived)
{
    Start();
    EnterHome();
    auto& loading = CurrentUI().Get<UILoading>();
    loading.ShowLoading();
    const auto skip = [] { return Scene::Find("SkipDownloadBtn")->IsActiveInHierarchy(); };
    ASSERT_TRUE(PlayUntil(30, skip));
    Click("SkipDownloadBtn");
    Play(1);
    ASSERT_TRUE(IsShown("UIMessageBox"));
    loading.HideLoading();
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return !IsShown("UILoading") && !IsShown("UIMessageBox"); }));
    EXPECT_TRUE(HudManager::IsShowOver());
}
