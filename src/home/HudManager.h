#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"

#include <memory>

class Button;
class Hud;
class Node;

// The home screen: five pages side by side, with the room behind them, and the tabs that turn to them. While
// it comes or goes it takes no taps. Before Create it is hidden.
class HudManager {
public:
    HudManager() = delete;

    static constexpr int ShopPage = 0, MenuPage = 1, MainPage = 2, SubGamePage = 3, SettingPage = 4;

    // What the player tapped, for analytics. The tabs count as their pages.
    enum class TraceBtnType {
        Start = 5,
        Build,
        Level,
        Heart,
        Coin,
        Diamond,
        Star,
        InfiniteReward,
        BP,
        Piggy,
        SPContainer,
        ExtraStar,
        ExchangeStar,
        Mail,
        Hat,
        StarterGift,
        EnergyGift,
        Weekly,
        Race,
        NoviceGift
    };

    static void Create(); // once, with the home
    static void Destroy(); // at the end of the game
    static void Update(); // every frame

    // The callback runs once all is in its place; at once when it is already.
    static void Show(Action callBack = nullptr);
    static void Hide(Action callBack = nullptr);
    static bool IsAcitve(); // shown or showing
    static bool IsShowOver(); // shown, and the player may touch it
    static void PageTo(int page);
    static bool IsOnPage(int page); // and shown

    // --- Touches ---
    static void LockEvent();
    static void UnLockEvent();
    static void SetFtueLock(bool isLock); // the tutorial's own lock
    // For all that lies on the home screen: heard only while nothing is locked and nothing moves.
    static void AddClickEvent(Button* button, Action action, bool playSound = true);
    static void TraceClick(TraceBtnType type);

    // --- Its buttons. Whoever changes what one shows tells it here; what is not open is hidden ---
    static void RefreshData(); // events, offers and mail
    static void RefreshStaticData(); // these and all others
    static void RefreshBuildBtn();
    // The next refresh shows the room as it was before its last piece. Then its progress can be played.
    static inline bool LockRefreshBuildProgress = false;
    static void PlayBuildProgress(bool finishRoom, Action onComplete = nullptr);
    static void RefreshBPBtn();
    static void RefreshPiggyBtn();
    static void RefreshRaceBtn();
    static void RefreshNoviceGiftBtn();
    static void RefreshSettings(); // after signing in or out

    static Node* StartBtn(); // leads to the board
    static Vec3 ItemPos(); // where items fly that wait for the board

private:
    static bool TakesClicks();

    static std::unique_ptr<Hud> hud;
    static inline bool isFtueLocked = false;
};
