#pragma once

#include <cstdint>
#include <string>

// What events bring to a player: how far he is after a day, a week and four weeks.
class EventDiary {
public:
    void LookAtPlayer(); // after each move
    const std::string& Text() const { return text; }

private:
    double Days() const;
    void LookAtWeek();
    void LookAtPinata();

    std::int64_t start = 0;
    std::size_t told = 0; // of the days
    bool hasPass = false, hasFinishedPass = false;
    double passStart = 0;

    std::int64_t weekEnd = 0; // of the last one whose gifts were all reached
    std::int64_t day = 0; // of the challenges that were last looked at
    bool hasFinishedDay = false;
    int days = 0, finishedDays = 0, finishedWeeks = 0; // with challenges
    bool hasPinata = false, hasFinishedPinata = false;
    std::string text;
};
