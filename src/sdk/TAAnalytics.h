#pragma once

#include <map>
#include <string>

// Traces of game events. Nothing is sent at present.
class TAAnalytics {
public:
    TAAnalytics() = delete;

    static std::string GetLoginType() { return {}; }
    static void TraceDictionary(
        const std::string& event, const std::map<std::string, std::string>& parameters)
    {
    }
};
