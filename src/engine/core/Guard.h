#pragma once

#include <string_view>

// Logs the exception being handled, with the place that it came from. What repeats is written once.
void LogException(std::string_view where);

// Runs the game's code so that what it throws is logged and ends this code only.
template <class Work> void Guarded(std::string_view where, const Work& work)
{
    try {
        work();
    } catch (...) {
        LogException(where);
    }
}
