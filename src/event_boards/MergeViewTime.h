#pragma once

#include "merging/view/MergeBoardView.h"

#include <array>

class ClipPlayer;
class Image;
class Text;

// The timed game's board on the screen: the bag in its middle, a thermometer on each side and the clock above.
class MergeViewTime final : public MergeBoardView {
public:
    MergeViewTime();
    ~MergeViewTime() override;

    void OnInit() override;
    void ShowView(Action onComplete) override;
    void HideView(bool showHud, Action onComplete) override;

    // Every frame of the game: the clock and the fever.
    void UpdateBlockCd(Position cell, Ticks remaining, Ticks autoRemaining) override;
    void RefreshProduce(Position producer, Position to, Action onFlyComplete) override;
    void PlayCollect(Position from, Vec3 to, Action onComplete) override;
    void OnAreaFull() override;
    Vec3 GetGridPos(Position cell) override;

private:
    std::string FloorSprite(Position cell) const override;
    bool ShakeBag(const char* clip); // once a frame
    void PointAtBag();
    void ShowTime();
    void ShowFever();

    Ref<ClipPlayer> container, clock;
    Ref<Text> timeText;
    std::array<Ref<Image>, 2> feverBars;
    Ref<Node> coolBag, feverBag, feverTip, feverGlow, feverMask, coolMusic, feverMusic, clockHand;
    bool isBagKnown = false; // it has been tapped in this game
    bool isPointing = false;
    int shownSeconds = -1;
    bool showFever = false;
    double hideFeverTipTime = 0;
    double lastShakeTime = 0;
};
