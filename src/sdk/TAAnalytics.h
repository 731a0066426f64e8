#pragma once

#include "engine/core/Clock.h"

#include <algorithm>
#include <map>
#include <string>
#include <string_view>

// Traces of game events. Features call them, but this edition sends them to nobody.
class TAAnalytics {
public:
    TAAnalytics() = delete;

    static std::string GetLoginType() { return {}; }
    static std::string GetUID() { return {}; }
    // Whole seconds of a length of time, for the duration of an event: a day at most.
    static int GetAnalyticsTime(Ticks length)
    {
        return static_cast<int>(std::clamp<Ticks>(length / TicksPerSecond, 0, 86'400));
    }

    // An advert was offered, and taken up.
    static void TraceAdsShow(std::string_view logicPoint) { }
    static void TraceAdsClick(std::string_view logicPoint) { }
    static void TraceKey(std::string_view event) { }
    static void TraceDictionary(
        const std::string& event, const std::map<std::string, std::string>& parameters)
    {
    }
    static void OnLevelUp(int level) { }

    // How far the player is in a timed event when he begins and ends it.
    struct Activity {
        std::string_view type;
        int id = 0, stage = 0, process = 0, finish = 0, score = 0, rank = 0, cost = 0;
        bool isPayer = false;
    };
    static void TrackActicityStart(const Activity& activity) { }
    static void TrackActicityFinish(const Activity& activity, bool isWon, int seconds) { }
};
