#pragma once

// Reports the first time that a player meets something. Later calls do nothing.
class ThinkingAnalyticsUtils {
public:
    ThinkingAnalyticsUtils() = delete;

    static void CheckUnlockChain(int group);
    static void CheckUnlockContainer(int mergeId);
    static void CheckUnlockBook(int mergeId);
    static int GetUnlockChainCount(); // of item chains
};
