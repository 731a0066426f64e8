#pragma once

#include "board_panels/UIMergeItemBar.h"
#include "framework/tools/EverySecond.h"

class ClipPlayer;
class Image;
class Text;

// The banner of the merge race: the player's score and place, and what has changed of them.
class UIMergeItemBar::UIMergeRaceItem {
public:
    UIMergeRaceItem(Node* banner, UIMergeItemBar& ofBar);

    void SetActive(bool isActive) { transform->SetActive(isActive); }
    void Refresh(); // a change is played in the bar's flow
    void Update(); // every frame
    void PlayEffect(Action onComplete); // what has changed since

private:
    enum class Change { None, Score, Up, Down, Over };

    Change Detect();
    void ShowRank(int rank) const;
    void ShowScore(float score);
    void PlayScore(Action onComplete);
    void PlayRank(bool isBetter, Action onComplete);
    void EndRefresh();

    UIMergeItemBar& bar;
    Ref<Node> transform, rankTip;
    Ref<Image> progress;
    Ref<Text> progressText, timeText, rankText;
    Ref<Image> rankImage;
    EverySecond second;
    Ref<ClipPlayer> animation;

    float shownScore = 0; // on its way to the present one
    int lastScore = 0, lastRank = 0; // that were shown; 0 for none
    Change change = Change::None; // to be played
    bool isRefreshing = false, isDue = false; // again, afterwards
};
