#pragma once

#include "board_view/BoardScreen.h"
#include "event_boards/TimeMergeScreen.h"

// The windows around the board of the timed game.
class TimeMergeScreenNormal final : public TimeMergeScreen, public BoardScreen {
public:
    void ShowWindows() override;
    void HideWindows(bool showHud) override;

    void PopStart() override;
    void PopAddTime(float seconds) override;
    void PopTimeUp() override;
    void PopWin() override;
    void OnCollectFlyEnd() override;
    Vec3 GetCollectPos(int slot) const override;
    void OnCollected(int slot) override;
    void LockResources(bool isLocked) override;
    void ShowRewards(Action onComplete) override;
    bool IsShowingRewards() const override;
};
