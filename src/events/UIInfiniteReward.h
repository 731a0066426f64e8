#pragma once

#include "framework/tools/EverySecond.h"
#include "ui/UIPopUp.h"

#include <memory>

class Text;

// The first slots of the infinite reward. The first one can be taken; then the ladder slides on.
class UIInfiniteReward final : public UIPopUp {
public:
    UIInfiniteReward();
    ~UIInfiniteReward() override;

private:
    class UIRewardObject; // a slot

    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
    void OnHideOver() override;

    void Refresh(bool playEffect);
    bool IsOfToday() const;
    // Of the first slot.
    void TakeFree();
    void TakeForAd();
    void Buy();
    void OnGetReward(); // shows what it was, and slides
    void Slide();

    std::vector<std::unique_ptr<UIRewardObject>> rewardBoards; // the last one waits for the next slide
    std::vector<Vec3> rewardPos;
    Ref<Text> timeText;
    int shownSlot = 0; // the first one's place on the ladder
    bool isSliding = false; // or is about to
    EverySecond second;
};
