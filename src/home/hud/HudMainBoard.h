#pragma once

#include "framework/tools/EverySecond.h"
#include "home/hud/BuildBtn.h"
#include "home/hud/EventButtons.h"
#include "home/hud/HudBoard.h"

// The page in the middle: the way to the board, decorating, and a button for each event and offer that is
// open.
class HudMainBoard final : public HudBoard {
public:
    explicit HudMainBoard(Node* newBoard);

    Node* StartBtn() const { return startBtn; }
    void RefreshBuildBtn() { buildBtn.Refresh(); }
    void PlayBuildProgress(bool finishRoom, Action onComplete)
    {
        buildBtn.PlayProgress(finishRoom, std::move(onComplete));
    }
    void RefreshEvents() { events.Refresh(); }

    void Refresh() override { RefreshBuildBtn(); } // the player may have changed the language meanwhile
    void OnUpdate() override;
    void OnHudShow() override;

private:
    Ref<Node> startBtn;
    Vec2 startPlace, buildPlace; // of its two buttons, whatever has moved them meanwhile
    BuildBtn buildBtn;
    EventButtons events;
    EverySecond second; // the events look again at what is open
};
