#pragma once

#include "sdk/PacedQueue.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

// Design analytics: events named by words with colons between them, with or without a number. They wait until
// it is known which advert the player came from.
class GA {
public:
    void LogEvent(std::string_view name);
    void LogEvent(std::string_view name, double value);
    // Adds up a value under each name and sends the sum when it reaches the threshold.
    void LogSumEvent(std::string_view name, double value, double threshold);
    // Kinds of players, 1 to 3. The first text of a run holds.
    void Dimension(int number, const std::string& value);

    void Init();
    void Update();
    bool Active = false; // it may send

private:
    struct Event {
        std::string name;
        std::optional<double> value;
    };

    PacedQueue<Event> events { 1 };
    std::map<std::string, double, std::less<>> sums;
    std::set<int> knownDimensions;
};
