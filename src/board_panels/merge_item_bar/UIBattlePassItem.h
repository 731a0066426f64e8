#pragma once

#include "board_panels/UIMergeItemBar.h"
#include "framework/tools/EverySecond.h"

// The banner of the battle pass: its level and the way to the next one.
class UIMergeItemBar::UIBattlePassItem {
public:
    UIBattlePassItem(Node* banner, UIMergeItemBar& newBar);

    Node* Aim() const { return aim; } // where collected points arrive
    void SetActive(bool isActive);
    void Refresh();
    void RefreshDot();
    void Update(); // every frame
    bool IsOfThisSeason() const; // the next one may have begun since it was drawn
    void PlayProgress(Action onComplete); // from before the last points

private:
    UIMergeItemBar& bar;
    Ref<Node> transform, aim, redDot;
    Ref<Image> progress;
    Ref<Text> progressText, timeText, levelText;
    EverySecond second;
    Ticks shownSeason = 0; // when it ends
};
