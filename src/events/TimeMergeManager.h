#pragma once

// The calendar and the free plays of the timed merge game.
class TimeMergeManager {
public:
    TimeMergeManager() = delete;

    enum class GameType : int { TimeMerge, TimeMergeChallenge };

    static bool IsActive(GameType type) { return false; }
    static void PreDayLogic() { }
};
