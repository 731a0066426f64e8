#pragma once

#include "engine/core/Clock.h"

#include <string>
#include <string_view>

enum class ShowResult;

// Energy: what taps on producers spend. It refills by itself up to the capacity, also while the game is
// closed; presents and purchases may go above it.
class HeartManager {
public:
    HeartManager() = delete;

    static constexpr const char* TAG = "HeartManager";
    static constexpr const char* KEY_HEART_COUNTDOWN = "HeartCountdown"; // until the next one
    static constexpr const char* KEY_FULL_COUNTDOWN = "HeartFullCountdown"; // until all are there
    static constexpr const char* KEY_INFINITE_ENERGY = "KeyInfiniteEnergy"; // taps are free

    static inline int heartCount = 5;
    static inline int perdayUseHeart = 0; // how often energy was spent
    static inline int HeartOnLogin = 0; // as it was saved, before it refilled
    static inline int MaxCount = 0; // the capacity
    static inline bool LoadedHeart = false;

    // Reads the save and adds what has refilled since. Again when the save was replaced.
    static void LoadHeart();
    static void Save();
    static void Update(); // every frame, once it is loaded
    static void PerDayLogic();

    static int HeartCount() { return heartCount; }
    static void CalcMaxHeart();
    static void RefreshMaxHeart() { CalcMaxHeart(); }
    static bool IsFullHeart() { return heartCount >= MaxCount; }
    static bool CanUseHeart(int count);

    // `source` names the occasion for analytics. Without `refresh` the screens hear of it later, from
    // RefreshHeart. Counts below 1 are refused.
    static void AddHeart(int count, std::string_view source, bool refresh);
    // The caller has asked CanUseHeart.
    static void UseHeart(std::string_view source, int count, bool refresh);
    static void RefreshHeart();

    // Energy costs nothing for a while, or for longer when it does already.
    static void StartInfiniteEnergy();
    static bool HasInfiniteEnergy();

    // --- Buying energy: the price rises with each purchase of the day ---
    static int GetBuyCount(); // purchases of today
    static int GetBuyPrice(); // of the next one, in diamonds
    static int GetBuyGetCount(); // and what it gives
    static void OnBuyHeart();
    // Whether the player buys energy by the newer price table.
    static bool IsNewHeartRuleUser();
    static void SetIsNewHeartRuleUser(bool isNew);

    // --- Energy for adverts: every second one gives more ---
    static int WatchAdsTime(); // watched today
    static bool IsDoubleTime();
    static std::string_view GetAdsLogicPoint();
    static bool CanWatchAds();
    static ShowResult GetAdsResult();
    static void OnWatchAds();

    // --- Texts ---
    static std::string GetHeartStr();
    static const std::string& GetHeartTimeStr();
    static const std::string& GetInfiniteEnergyStr();
    static int GetFullHeartTime(); // seconds until it is full

private:
    static void RefillSinceSave();
    static void Refill();
    static int TakeRefilled();
    static double SecondsRefilling(); // the next one
    static void RestartFullCountDown();
    static void RemoveCountDowns();
    static void OnChange(std::string_view source, int change, bool refresh);
    static void TrackHeart(std::string_view source, int change);
    static void TrackRemainingHeart();

    static inline Ticks refillsSince = 0; // when the next one began to refill
    static inline float lastUseTime = 0; // of the last change that is not stored; 0 for none
};
