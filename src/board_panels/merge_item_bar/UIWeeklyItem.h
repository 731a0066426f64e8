#pragma once

#include "board_panels/UIMergeItemBar.h"
#include "framework/tools/EverySecond.h"

// The banner of the week challenge: today's tasks, and the present for them.
class UIMergeItemBar::UIWeeklyItem {
public:
    using ChallengeItem = WeekChallengeSettingData::ChallengeItem;

    // The card that celebrates a finished task.
    class FinishTaskBoard {
    public:
        explicit FinishTaskBoard(Ref<Node> board);
        void Refresh(const ChallengeItem& challenge);
        void ShowTaskBoard(Action onBgTrunGreen, Action onComplete);
        // The score that it brings flies to the board of the week.
        void ShowWithWeekBoard(Vec3 scorePos, Action onComplete);
        void SetActive(bool isActive) { trans->SetActive(isActive); }

    private:
        void Hide();

        Ref<Node> trans, green, rewardIcon, scoreIcon;
        ChallengeItem challengeItem;
    };

    // The week's score on its way to the next gift.
    class WeekBoard {
    public:
        explicit WeekBoard(Ref<Node> board);
        void ShowWeekBoard(const ChallengeItem& challenge);
        Vec3 GetScoreIconPos() const { return scoreIcon->Position(); }
        void PlayEffect(Action onComplete);
        void SetActive(bool isActive) { trans->SetActive(isActive); }

    private:
        // The gifts between which the score lies.
        struct Way {
            int base = 0, span = 1;
            const WeekChallengeSettingData::WeekItem* gift = nullptr;
        };
        static Way FindWay();
        void Refresh(const Way& way, int score);
        void HideWeekBoard(Action onComplete);

        Ref<Node> trans, scoreIcon, rewardIcon;
        Ref<Image> progress;
        Ref<Text> progressText;
    };

    UIWeeklyItem(Node* banner, UIMergeItemBar& bar);

    void SetActive(bool isActive) { transform->SetActive(isActive); }
    void Refresh();
    void Update(); // every frame
    bool IsOfToday() const; // midnight may have passed since it was drawn

    FinishTaskBoard taskBoard;
    WeekBoard weekBoard;

private:
    void ShowProgress(int count, int total);

    Ref<Node> transform, box, openBtn, rewardImg, collectBtn;
    Ref<Text> timeText;
    EverySecond second;
    Ticks shownDay = 0; // when it ends
};
