#pragma once

#include "event_boards/time_merge_windows/TimeMergeWindow.h"

#include <array>

class ClipPlayer;
class Image;
class Text;

// What is around the board of the timed game: who waits for what, and how many points there are.
class UITimeMerge final : public TimeMergeWindow<UIWindow> {
public:
    void OnCollectFlyEnd(); // something has arrived at the task
    Vec3 GetCollectPos(int slot) const; // in the world of the board
    void OnCollected(int slot) const; // an item has arrived there

private:
    // The stars that one reward is worth.
    struct StarGroup {
        std::vector<Ref<Node>> stars;
        bool isActive = false;
        void SetStarActive(bool active);
    };
    struct TaskItem {
        Ref<Node> trans, finish;
        Ref<Image> icon;
        Ref<ClipPlayer> anim;
        void SetFinish(bool active) const;
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void PlaceStars();
    void RefreshCollect();
    void RefreshScore();
    float GetScoreFillAmount() const;
    void ShowScore(int score);
    void ShowRewardBoard();
    void HideRewardBoard();

    std::array<StarGroup, 2> stars;
    std::array<TaskItem, TimeMergeData::TaskSlots> taskItems;
    Ref<Image> starProgress;
    Ref<Text> scoreText;
    Ref<Node> newTag, rewardBoard, maskBtn;
    float shownScore = 0;
    double showTime = 0; // when the player asked for the rewards; 0 while they are hidden
};
