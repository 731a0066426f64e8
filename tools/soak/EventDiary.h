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

    std::int64_t start = 0;
    std::size_t told = 0; // of the days
    bool hasPass = false, hasFinishedPass = false;
    double passStart = 0;
    std::string text;
};
