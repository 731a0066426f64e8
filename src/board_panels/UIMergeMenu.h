#pragma once

#include "ui/UIWindow.h"

class ClipPlayer;
class Image;
class Text;

// The buttons around the board: the way home, the bag, and what else there is to see. Every few seconds some
// of them say why they are worth a tap.
class UIMergeMenu final : public UIWindow {
public:
    static constexpr const char* TAG = "UIMergeMenu";

    UIMergeMenu() = default;
    ~UIMergeMenu() override;

    // --- Bag ---
    Button* ButtonBag() const { return buttonBag; }
    Vec3 GetBagBtnPos() const; // in the world of the UI
    void SetBagImg(); // it was opened or closed
    void OnPushToBag(bool success); // an item was dropped on it
    void OnAreaFull(); // it offers its room
    void OnAreaNotFull();
    void RefreshContainerStore();

    // --- The hot air balloon's flight over the board (merge_menu/Balloon.cpp) ---
    void StartDownBalloon(); // from above the board
    void PauseBalloon() { pauseBalloon = true; }
    void ContinueBalloon() { pauseBalloon = false; }
    void SlowDownBalloon(); // it was hit
    void CrashBalloon(); // for the last time: it goes and leaves its present

private:
    // A speech bubble on a button, with a picture of what there is.
    struct Tip {
        Ref<Node> bubble;
        Ref<Image> picture;
    };
    // A straight part of the balloon's way.
    struct Leg {
        Vec3 from, to;
        float startTime = 0; // seconds that it has flown
        float duration = 0;
    };

    void OnCreate() override;
    void OnPreShow() override;
    void OnHideOver() override;
    void OnUpdate() override;

    void Listen(bool listens);
    void RefreshBackDot(); // rewards in the collection book
    void RefreshBagCount();
    static std::pair<int, int> GetBagFill(); // items and open cells
    void RefreshInfinite();
    void RefreshMasterTask();
    void RefreshButtons();

    void OnClickBack();
    void OnClickBag();
    void OnClickShop();
    void OnClickInfinite();
    void OnClickMasterTask();
    void OnClickContainerStore();

    // --- Tips (merge_menu/Tips.cpp). Each answers the picture to show; "" for nothing to say ---
    void UpdateTips();
    void ShowTips();
    void HideTips(bool withAnim);
    static void HideTip(const Tip& tip);
    static std::string GetBagTip();
    static std::string GetShopTip();
    static std::string GetInfiniteTip();
    static std::string GetMasterTaskTip();

    void FlyBalloon();

    Ref<Button> buttonBack, buttonBag, buttonShop, buttonInfinite, buttonMasterTask;
    Ref<Button> buttonContainerStore; // templates may do without it
    Ref<Image> imgBag, imgInfinite, imgMasterTask, containerStoreIcon;
    Ref<Node> toHome, toBoard; // where the back button says that it leads
    Ref<Node> backDot, bagDot, containerStoreDot;
    Ref<Text> bagProgress;
    Ref<ClipPlayer> bagAnim, bagIconAnim;
    std::pair<int, int> bagFill; // as last shown

    Tip bagTip, shopTip, infiniteTip, masterTaskTip;
    bool showingTips = false;
    float showTipTime = 0; // when they were last shown or hidden

    Leg leg;
    bool playingBalloon = false;
    bool pauseBalloon = false;
    bool needShowBalloonUI = false; // its present is shown at the end of the leg
};
