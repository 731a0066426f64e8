#pragma once

#include <string>

// What is done once a day, under a name of its own. The save knows the day on which it was done last.
class PerDayLogicManager {
public:
    PerDayLogicManager() = delete;

    static int GetToday(); // days since the year 2000 began
    static bool IsTodayExcuted(const std::string& flag);
    static void SetTodayExcute(const std::string& flag);
    static void ClearTodayExcute(const std::string& flag);
};
