#pragma once

#include <string>

// Tells the game's makers of crashes and errors.
class CrashReporter {
public:
    virtual ~CrashReporter() = default;
    virtual void Start(const std::string& appId, const std::string& userId, bool isDebug) = 0;
};
