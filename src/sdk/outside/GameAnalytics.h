#pragma once

#include "engine/core/Json.h"

#include <functional>
#include <string>

// Analytics of what happens to each player. Before its start, its operations do nothing.
class GameAnalytics {
public:
    using Properties = Json; // an object

    virtual ~GameAnalytics() = default;
    // `everyEvent` is asked for what goes with each event. The service itself notes starts, ends and
    // installs.
    virtual void Start(const std::string& appId, const std::string& server, bool hasLog,
        std::function<Properties()> everyEvent)
        = 0;
    virtual void Track(const std::string& event, const Properties& properties) = 0;
    virtual void UserSet(const Properties& properties) = 0;
    virtual void UserSetOnce(const Properties& properties) = 0; // keeps those that are set
    virtual void Flush() = 0;
    virtual void Stop() = 0;
};
