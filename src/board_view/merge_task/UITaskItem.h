#pragma once

#include "board/MergeTask.h"
#include "board_view/UIMergeTask.h"
#include "board_view/merge_task/UICollectItem.h"
#include "board_view/merge_task/UIRewardItem.h"
#include "engine/animation/Tween.h"

#include <array>

class ClipPlayer;
class LayoutElement;
class SortingGroup;

// An order's card: the customer, what he wants and what he pays. Once everything is there, it asks to be
// served.
class UIMergeTask::UITaskItem : public std::enable_shared_from_this<UITaskItem> {
public:
    UITaskItem(UIMergeTask& ownStrip, Node* ownCard);

    void SetData(TaskItemPtr order);
    void RefreshView();

    Node* Transform() const { return transform; }
    Button* ButtonCollect() const { return buttonCollect; }
    const TaskItemPtr& Order() const { return taskItem; }
    bool IsFinished() const { return finished; }
    float FinishedPercent() const { return finishedPercent; } // of the wanted items
    Vec3 GetCollectPos(int collectIndex) const;

    // Handed in: it shows what it got and pays before it leaves, and takes no other order's place.
    bool IsServed() const { return isServed; }
    void SetServed() { isServed = true; }

    void Appear();
    void Vanish(Action onComplete);
    void Release(); // back to the pool

    void Serve(); // when all is there
    void OnCollectFlyEnd(); // the last item has arrived
    void PlayTaskReward(Action onComplete);

    // Moves over from where it stood in the row.
    void SlideFrom(float oldPlace);

private:
    void SetWidth();
    void ShowNumbers() const;
    void ShowRewards();
    void ShowRacePoints();
    void CheckFinished();
    void ShowFinished();
    void ShowUnfinished();

    UIMergeTask& strip;
    Ref<Node> transform, body;
    Ref<SortingGroup> sorting; // of the body among the other cards
    Ref<Button> buttonCollect, DevBtn; // the second one is for developers
    std::array<UICollectItem, 3> collectItems;
    std::array<UIRewardItem, 2> rewardItems;
    UIRewardItem raceItem;
    std::array<Ref<Image>, 2> bg, bglong; // for up to two wanted items, and for three
    std::array<Ref<Node>, 2> compBg, compBgLong;
    Ref<Node> compTrans; // lies over the background when all is there
    Ref<Node> effect;
    Ref<LayoutElement> layout;
    Ref<Image> npc;
    Ref<ClipPlayer> anim;
    Tween slide;

    TaskItemPtr taskItem;
    bool finished = false;
    bool isServed = false;
    float finishedPercent = 0;
};
