#pragma once

#include "board_panels/UIMergeItemBar.h"

// The banner of the week challenge: today's tasks, and the score of the week. So far it is empty.
class UIMergeItemBar::UIWeeklyItem {
public:
    // The card that celebrates a finished task.
    struct FinishTaskBoard {
        void Refresh(const WeekChallengeSettingData::ChallengeItem& challenge) { }
        void ShowTaskBoard(Action onBgTrunGreen, Action onComplete) { onComplete(); }
        // The score that it brings flies to the board of the week.
        void ShowWithWeekBoard(Vec3 scorePos, Action onComplete) { onComplete(); }
    };
    // The week's score on its way to the next gift.
    struct WeekBoard {
        void ShowWeekBoard(const WeekChallengeSettingData::ChallengeItem& challenge) { }
        Vec3 GetScoreIconPos() { return {}; }
        void PlayEffect(Action onComplete) { onComplete(); }
    };

    UIWeeklyItem(Node* banner, UIMergeItemBar& bar)
        : transform(banner)
    {
    }

    void SetActive(bool isActive) { transform->SetActive(isActive); }
    void Refresh() { }
    void Update() { } // every frame

    FinishTaskBoard taskBoard;
    WeekBoard weekBoard;

private:
    Ref<Node> transform;
};
