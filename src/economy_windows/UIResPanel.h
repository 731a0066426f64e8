#pragma once

#include "merging/MergeReward.h"
#include "ui/UIWindow.h"

#include <deque>

class ClipPlayer;
class Image;
class Text;

// The bar of counters at the top of home and board: level, energy, coins, diamonds and stars. Rewards fly to
// it. They belong to the player before they fly; the bar only shows them. There is one, a window of the
// window manager.
class UIResPanel final : public UIWindow {
public:
    using RewardType = MergeReward::RewardType;

    UIResPanel();
    ~UIResPanel() override;

    // The level is always shown.
    void ShowPanel(Node* parent, bool showHeart, bool showCoin, bool showDiamond, bool showStar);
    void HidePanel();
    void SetLockEvent(bool isLocked) { isLocked ? LockEvent() : UnLockEvent(); }
    void RefreshAll(); // all counters, at once

    // Icons burst out of an object and fly to their counter, which counts up when the first one arrives.
    // `yPos` says how far they have to fly: the row of a board's cell, or -1. `inGame`: the object is one of
    // a board. Other types than those with a counter only call back.
    void PlayCollectEffect(const Node* from, RewardType type, int count, Action onComplete = nullptr,
        bool simpleMode = false, int yPos = -1, bool inGame = false);
    // One after the other. `onComplete` runs when the first one arrives.
    void PlayCollectStar(const Node* from, int count, Action onComplete = nullptr);
    // Stars that were spent fly from their counter to what they paid for.
    void PlayUseStar(Vec3 to, int count, Action onLastStart, Action onAllComplete);

    // The icon of a type's counter, and where it lies in the world; null and the origin when it has none.
    Node* GetRewardObj(RewardType type) const;
    Vec3 GetRewardPos(RewardType type) const;
    static std::string_view GetRewardSoundStr(RewardType type); // of its arrival

private:
    // The experience bar fills to here, and then the level is this.
    struct LevelChangeFillAnim {
        float startFill, endFill;
        int endLevel;
        float startTime = -1; // not yet

        float Duration() const { return endFill - startFill; } // a full bar takes a second
    };
    struct Flight;

    void OnCreate() override;
    void OnPreShow() override;
    void OnHideOver() override;
    void OnUpdate() override;

    // --- Counters ---
    static float LevelFill(); // how much of the next level the player has
    void ListenToPurse(bool listens);
    void OnHeartChange();
    void OnCoinChange();
    void OnDiamondChange();
    void OnStarChange();
    void OnExpChange();
    void ShowEnergy();
    void FillLevel();

    // --- Flights (res_panel/Flights.cpp) ---
    static int GetIconCount(int count);
    static Vec2 GetRandomPos(int count);
    void FlyIcon(const Flight& flight, int index);
    static void OnIconArrive(const Flight& flight);

    Ref<Button> buttonLevel, buttonHeart, buttonCoin, buttonDiamond, buttonStar;
    Ref<Image> levelProgress;
    Ref<Text> levelText, heartText, coinText, diamondText, starText;
    Ref<Node> levelTrans, heartImg, coinTrans, diamondTrans, starTrans; // where rewards fly
    Ref<Node> unfullHeartTrans, addHeartTrans; // while energy refills
    Ref<Text> heartCountDown, infiniteCountDown;
    Ref<Node> infiniteEnergyTrans, infiniteIcon, infiniteHeartImg, infiniteEffect; // while it costs nothing
    Ref<ClipPlayer> heartAnim;
    Ref<Node> effectParent;

    int lastHeart = 0; // shown last
    int lastLevel = 0; // the one up to which the bar has filled or is going to
    std::deque<LevelChangeFillAnim> animQueue; // the first one plays
};
