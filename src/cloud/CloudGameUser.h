#pragma once

#include "cloud/client/CloudUser.h"

#include <map>

// The player's account in the cloud.
class CloudGameUser final : public CloudUser {
public:
    // The reward codes that he has used, and on which device; known from his login on.
    std::map<std::string, std::string> useCodes;

    std::string HeadUrl() const
    {
        return CloudFields::TextOf((*this)["HeadUrl"]);
    } // his picture; "" for none

    void SetGameVersion(); // and the device that it runs on
    // Sends what has changed. Exactly one of the two is called.
    void Save(Action onSuccess = {}, Action onError = {});
    // Deletes what the cloud keeps of an account and logs out of it. Exactly one of the two is called.
    void Clear1(const std::string& loginName, Action onSuccess, Action onFailure);
};
