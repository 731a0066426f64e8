#pragma once

#include <map>
#include <string>
#include <string_view>

// Traces of game events. Nothing is sent at present.
class TAAnalytics {
public:
    TAAnalytics() = delete;

    static std::string GetLoginType() { return {}; }
    // An advert was offered, and taken up.
    static void TraceAdsShow(std::string_view logicPoint) { }
    static void TraceAdsClick(std::string_view logicPoint) { }
    static void TraceDictionary(
        const std::string& event, const std::map<std::string, std::string>& parameters)
    {
    }
};
