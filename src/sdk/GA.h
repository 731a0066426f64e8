#pragma once

#include <string_view>

// Design analytics: events named by words with colons between them, with or without a number.
class GA {
public:
    void LogEvent(std::string_view name);
    void LogEvent(std::string_view name, double value);
    // Adds up a value under each name and sends the sum when it reaches the threshold.
    void LogSumEvent(std::string_view name, int value, int threshold);
};
