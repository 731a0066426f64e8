#pragma once

#include "board/MergeTask.h"
#include "board_view/UIMergeTask.h"

#include <array>

class ClipPlayer;
class Image;

// The truck of the side order, with up to six wanted items in two rows.
class UIMergeTask::UISubTaskCar {
public:
    UISubTaskCar(UIMergeTask& ownStrip, Node* truck);

    void SetData(TaskItemPtr order);
    void CheckFinished(); // which items are there; nothing while it is away
    Vec3 GetCollectPos(int collectIndex) const;

    bool IsHere() const { return trans->IsActive(); } // until it has driven off
    void SetActive(bool isActive);
    void PlayShow(); // it comes
    void PlayIdle();
    void PlayHide(Action onComplete); // it goes
    void Serve(); // when all is there
    void OnCollectFlyEnd(); // an item was loaded

    bool IsShowing = false; // it is coming

private:
    static constexpr int RowSize = 3;

    // A wanted item. A tap tells how it is made.
    struct Item {
        Ref<Node> trans;
        Ref<Image> icon, bg;
        Ref<Node> checkMark, effect;
        Ref<ClipPlayer> anim;
        int id = -1;

        explicit Item(Node* slot);
        bool CheckFinish() const;
    };
    struct LineTrans {
        Ref<Node> trans;
        std::array<Item, RowSize> items;

        explicit LineTrans(Node* row);
        void SetItem(std::span<const MergeTask::CollectItem> wanted);
    };

    int UpperCount() const; // items in the first row
    void OnClickItem(int mergeId);
    static void PointOutForLesson(int mergeId);

    UIMergeTask& strip;
    Ref<Node> trans;
    Ref<Node> cover; // takes all touches while the truck moves
    Ref<Node> body; // what moves
    Ref<Button> btn;
    std::array<LineTrans, 2> lineTrans;
    TaskItemPtr taskItem;
};
