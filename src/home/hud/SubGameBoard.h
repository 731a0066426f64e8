#pragma once

#include "home/hud/HudBoard.h"
#include "home/hud/SubGameItem.h"
#include "home/hud/TimeMergeItem.h"

// The timed merge game and the two sub games. The dot on its tab tells of a free play.
class SubGameBoard final : public HudBoard {
public:
    SubGameBoard(Node* newBoard, Node* newDot);
    ~SubGameBoard() override;

    void Refresh() override;
    void OnUpdate() override;
    void OnLeave() override;
    void OnHudShow() override;
    void OnHudHide() override;

private:
    Ref<Node> subGameDot;
    TimeMergeItem timeMergeItem;
    TimeMergeChallengeItem timeMergeChallengeItem;
    SubGameItem jewelMinerItem, masterBuilderBoard;
    Ticks shownDay = 0; // each day has games of its own
};
