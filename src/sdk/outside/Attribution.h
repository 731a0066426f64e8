#pragma once

#include "engine/core/Action.h"

#include <map>
#include <string>

// What an advert that was seen has paid.
struct AdRevenue {
    double dollars = 0;
    std::string network, unitId, placement;
};

// Knows which advert a player came from.
class InstallAttribution {
public:
    virtual ~InstallAttribution() = default;
    // `onInstallData` gets a JSON text.
    virtual void Start(const std::string& key, bool isDebug, Callback<const std::string&> onInstallData) = 0;
    virtual void LogEvent(const std::string& name, const std::map<std::string, std::string>& parameters) = 0;
    virtual void LogAdRevenue(const AdRevenue& revenue) = 0;
};

// Tells advertisers what their players do, by tokens that stand for the events.
class EventAttribution {
public:
    struct Event {
        std::string token;
        double revenue = 0; // dollars
        std::string transactionId;
        std::map<std::string, std::string> partnerParameters;
    };

    virtual ~EventAttribution() = default;
    virtual void Start(const std::string& appToken, bool isSandbox) = 0;
    // By which advertisers know the device. Not called where there is none.
    virtual void RequestAdvertisingId(Callback<const std::string&> onId) = 0;
    virtual void ShareData(const std::string& partner, const std::map<std::string, std::string>& options) = 0;
    virtual void LogEvent(const Event& event) = 0;
    virtual void LogAdRevenue(const AdRevenue& revenue) = 0;
};
