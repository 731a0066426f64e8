#pragma once

#include <string>

// Which country the player is in.
class IpDetector {
public:
    void GetUserIpInformation() { } // starts looking it up, once a run
    std::string GetCountryCode() const { return "US"; } // in capitals
};
