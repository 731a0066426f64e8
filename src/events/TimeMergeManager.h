#pragma once

#include <string>

// The days of the timed merge game, and its plays. A day is cut into slots of equal length. In each of them the
// first play is free, and in the challenge every further one costs more.
class TimeMergeManager {
public:
    TimeMergeManager() = delete;

    static constexpr const char* TAG = "TimeMerge"; // what it pays goes by this name

    enum class GameType : int { TimeMerge, TimeMergeChallenge };

    static bool InDay(GameType type); // its day has come
    // The challenge opens when the player has scored once.
    static bool IsActive(GameType type);

    // --- The present slot ---
    static void InitCountDown(GameType type); // to its end, and to that of each later one
    static std::string GetTimeStr(GameType type); // until its end; empty when there is none
    static int GetPlayTime(GameType type); // how often the player has played in it
    static void SetPlayTime(GameType type, int count);
    static void AddPlayTime(GameType type);

    // --- Its invitation, once a day ---
    static bool PopedToday(GameType type);
    static void SetPopedToday(GameType type, bool isShown);
    static void PreDayLogic();
};
