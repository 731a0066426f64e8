#pragma once

#include "engine/scene/Node.h"
#include "framework/tools/EverySecond.h"

class Image;
class Text;

// The timed game on the home screen's page with the games: one free play now and then. Its card is always there,
// and tells new players what the page is for.
class TimeMergeItem {
public:
    explicit TimeMergeItem(Node* itsBoard);

    void Refresh();
    void OnUpdate(); // every frame while the page is seen

private:
    Ref<Node> board, btnFree, btnDisable, unlockTip, timeBoard;
    Ref<Text> freeTip;
    EverySecond second;
};

// Its challenge: no rewards, only the player's own best.
class TimeMergeChallengeItem {
public:
    explicit TimeMergeChallengeItem(Node* itsBoard);

    void Refresh();

private:
    void Pay();
    void Play(int diamonds);

    Ref<Node> board, btnPay, btnFree, unlockTip;
    Ref<Text> score, cost;
    Ref<Image> icon;
};
