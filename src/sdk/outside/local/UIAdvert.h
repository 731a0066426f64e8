#pragma once

#include "ui/UIWindow.h"

class ClipPlayer;
class Template;

// An advert for the game itself: a scene over the whole screen that takes as long as its clip. It can be left
// at any time; whoever has seen all of it takes his reward.
class UIAdvert final : public UIWindow {
public:
    // Before it is shown.
    void SetScene(const Template& newScene, bool isRewarded, Action onWatched, Action onClosed);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void OnHideOver() override;

    void Refresh();
    void Close();

    Ref<Node> scene;
    Ref<ClipPlayer> clip;
    bool hasReward = false; // waits at the end
    int secondsLeft = 0;
    Action watched, closed;
};
