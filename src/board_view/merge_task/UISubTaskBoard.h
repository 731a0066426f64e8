#pragma once

#include "board_view/UIMergeTask.h"

class Image;
class Text;

// What the side order pays or, while there is none, when the next one comes.
class UIMergeTask::UISubTaskBoard {
public:
    UISubTaskBoard(UIMergeTask& strip, Node* panel);

    Node* Transform() const { return trans; }
    void Refresh();
    void Update(); // every frame
    void PlayReward(UIMergeTask& strip, const MergeReward& reward, Action onComplete) const;

private:
    enum class Type { None, First, Next, Coin };

    void Show(Type type);
    void Explain() const;
    static const std::string& TimeToNext();

    Ref<Node> trans;
    Ref<Image> firstItem; // the present for the first one of a day
    Ref<Node> waitItem, coinItem;
    Ref<Text> time, coinCount;
    Type curType = Type::None;
};
