#pragma once

#include "cloud/client/CloudObject.h"
#include "sdk/outside/FileStorage.h"

#include <map>

// Files as records on the game's own server. Each player has one.
class LocalFileStorage final : public FileStorage {
public:
    void Read(
        const std::string& path, std::size_t largest, Callback<Outcome, const std::string&> onEnd) override;
    void Write(const std::string& path, const std::string& bytes, Callback<Outcome> onEnd) override;
    void Delete(const std::string& path, Callback<Outcome> onEnd) override;

private:
    std::map<std::string, CloudObject> known; // by path, as this device has seen them last
};
