#pragma once

// The calendar and the free plays of the timed merge game.
class TimeMergeManager {
public:
    TimeMergeManager() = delete;

    enum class GameType : int { TimeMerge, TimeMergeChallenge };

    static bool IsActive(GameType type) { return false; }
    static bool PopedToday(GameType type) { return false; }
    static int GetPlayTime(GameType type) { return 0; } // how often it was played
    static void PreDayLogic() { }
};
