#pragma once

#include "engine/core/Action.h"
#include "engine/core/Json.h"
#include "engine/core/Routine.h"

#include <functional>
#include <optional>
#include <string>

// Which country the player is in. It is looked up once a day; the answer is kept on the device.
class IpDetector {
public:
    // The service's answer, as it names its parts.
    struct IpData {
        std::string status, country;
        std::string query; // the player's address
        std::string countryCode, region, regionName, city;
        JSON_FIELDS(IpData, status, country, query, countryCode, region, regionName, city)
    };
    std::optional<IpData> UserIpData; // none until one is known

    // Starts looking it up, unless it is known. The callback gets null when that fails; with an answer it
    // waits until the condition holds.
    void GetUserIpInformation(Callback<const IpData*> onComplete = {}, std::function<bool()> condition = {});
    std::string GetCountryCode() const; // in capitals; "" when nothing tells it
    void Update(); // every frame

private:
    enum class IpState { None, Success, Failure };

    bool LoadKept();
    static Routine LookUp(IpDetector* detector);
    IpState Keep(const std::string& answer);

    Callback<const IpData*> onComplete;
    std::function<bool()> condition;
    IpState result = IpState::None; // not yet handed over
};
