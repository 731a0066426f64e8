#pragma once

#include "sdk/PacedQueue.h"

#include <map>
#include <string>
#include <string_view>

// Learns which advert a player came from, and tells the advertisers how far he gets.
class AF {
public:
    using Parameters = std::map<std::string, std::string>;

    void LogEvent(std::string_view name, Parameters parameters = {});

    void Init();
    void Update();
    bool Active = false; // it may send

private:
    struct Event {
        std::string name;
        Parameters parameters;
    };
    PacedQueue<Event> events { 0.3f };
};
