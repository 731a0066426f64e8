#pragma once

#include <string_view>

// Energy: what taps on producers spend.
class HeartManager {
public:
    HeartManager() = delete;

    static inline int heartCount = 5;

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
};
