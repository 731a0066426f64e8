#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Object.h"

#include <string>

class Camera;
class Node;

// State and marks of the whole game that belong to no single feature.
class GlobalVars {
public:
    GlobalVars() = delete;

    // --- The worlds and their cameras, from the start state on ---
    static inline Ref<Node> sceneRoot, mergeRoot; // of the rooms and of the boards
    static inline Ref<Camera> cameraMap, cameraGame, cameraUI; // for rooms, boards and windows

    static inline std::string m_IDFA_ID; // the device's advertising id, when it is known
    static inline std::string PurchaseSource; // names the occasion of the next purchase for analytics
    static inline bool IsClearingData = false; // all data is being deleted: nothing is saved
    static inline bool isDiscountUser = false; // the player gets discounts in this run
    static inline bool popedDiscount = true; // and has been told
    static inline bool WaittingPopUpgradeRewardWindow = false; // the gift for an upgrade is still to be shown

    // --- Time ---
    static Ticks TimeNow() { return Clock::LocalNow(); }
    static Ticks TimeUtcNow() { return Clock::UtcNow(); }
    static Ticks ServerTime(); // UTC, as the cloud's server has it
    static Ticks ServerTimeSpan(); // how far the server is ahead of the device
    static std::int64_t TimeStamp(); // seconds since 1970
    static std::string GetDeviceId();

    // --- Play time: from each check point to the next refresh ---
    static inline int PlayTime = 0; // seconds in this run
    static void RefreshCheckPlayTime(); // counts from now on
    static void RefreshPlayTime();
    static void TryLogPlayTimeEvent();
    static void ForgetPlayTime(); // of the day that is over

    // --- Marks in the save ---
    // The player has bought something, or may still. The first answer that is set stays.
    static bool IsPurchaseUser();
    static void SetIsPurchaseUser(bool isPurchaseUser);
    static void PurchaseCheck(); // decides it some days after the installation
    static int TotalGotStar(); // stars ever received
    static void SetTotalGotStar(int count);
    // Whether this new level is the moment to ask the player to rate the game: for his stars, or then for a
    // word in the store.
    static void DetectPopRateUs();
    static bool NeedPopRateUsFirst() { return needPopRateUsFirst; }
    static bool NeedPopRateUsSecond() { return needPopRateUsSecond; }
    // The container baskets were reset today.
    static bool ResetContainerBagPerDay();
    static void SetResetContainerBagPerDay(bool isDone);
    // Bag cells cost half the diamonds.
    static bool IsLowerPriceBagUser();
    static void SetIsLowerPriceBagUser();
    // The player has received the starter baskets, or plays by the chain rule that has none.
    static bool GotBasketUser();
    static void SetGotBasketUser();
    // The gift for upgrading the game has not been given.
    static bool CanGetUpgrade30200Reward();
    static void SetGotUpgrade30200Reward();
    // News about the item chains is still to be shown.
    static bool WaittingLineChangeNotice();
    static void SetWaittingLineChangeNotice(bool isWaiting);

private:
    static inline bool needPopRateUsFirst = false, needPopRateUsSecond = false;
};
