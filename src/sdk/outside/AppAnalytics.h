#pragma once

#include "engine/core/Action.h"

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

// Analytics of the app with reports of crashes and messages to the device.
class AppAnalytics {
public:
    struct Parameter {
        std::string name;
        std::variant<std::string, std::int64_t, double> value;
    };

    virtual ~AppAnalytics() = default;

    // Whether the device has what the service needs: 0 if so. Nothing but ReportException may be called
    // before.
    virtual void CheckDependencies(Callback<int> onChecked) = 0;
    virtual void EnableCollection(const std::string& userId, int sessionMinutes) = 0; // of crashes, too
    // What the player allows: the storing of adverts and analytics, the use of his data, personal adverts.
    virtual void SetConsent(bool isGranted) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
    virtual void LogEvent(const std::string& name, const std::vector<Parameter>& parameters) = 0;
    virtual void ReportException(const std::string& message) = 0; // the game goes on

    virtual void RequestInstallToken(Callback<const std::string&> onToken) = 0; // not called on failure
    virtual void StartMessaging(Callback<const std::string&> onToken, Callback<const std::string&> onMessage)
        = 0;
};
