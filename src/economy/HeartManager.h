#pragma once

#include <string_view>

// Energy: what taps on producers spend.
class HeartManager {
public:
    HeartManager() = delete;

    static inline int heartCount = 5;
    static inline int perdayUseHeart = 0; // used today
    static inline bool LoadedHeart = false;

    static void LoadHeart() { LoadedHeart = true; }
    static void Save() { }
    static void Update() { } // every frame
    static void PerDayLogic() { }

    static int HeartCount() { return heartCount; }
    static bool CanUseHeart(int count) { return count <= heartCount; }
    static void UseHeart(std::string_view source, int count, bool refresh)
    {
        if (count > 0)
            heartCount -= count;
    }
    static void AddHeart(int count, std::string_view source, bool refresh)
    {
        if (count > 0)
            heartCount += count;
    }
    // Energy costs nothing for a while.
    static void StartInfiniteEnergy() { }
    // Whether the player buys energy by the newer price table.
    static bool IsNewHeartRuleUser() { return false; }
    static void SetIsNewHeartRuleUser(bool isNew) { }
};
