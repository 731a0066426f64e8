#pragma once

#include <string>

// The calendar and the free plays of the timed merge game.
class TimeMergeManager {
public:
    TimeMergeManager() = delete;

    enum class GameType : int { TimeMerge, TimeMergeChallenge };

    static bool IsActive(GameType type) { return false; }
    static bool PopedToday(GameType type) { return false; }
    static int GetPlayTime(GameType type) { return 0; } // how often it was played
    static void PreDayLogic() { }

    static void AddPlayTime(GameType type) { }
    static std::string GetTimeStr(GameType type) { return {}; } // until the next free play
    static void InitCountDown(GameType type) { } // to that
};
