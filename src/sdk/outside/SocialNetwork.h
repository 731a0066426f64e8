#pragma once

#include "engine/core/Action.h"
#include "engine/core/Json.h"

#include <string>

// The social network's own analytics.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;
    virtual bool IsStarted() const = 0;
    virtual void Start(Action onStarted) = 0;
    virtual void ActivateApp() = 0; // the game is being played
    virtual void LogEvent(const std::string& name, const Json& parameters) = 0; // an object
    virtual void LogPurchase(double dollars) = 0;
};
