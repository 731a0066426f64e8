#pragma once

#include "engine/core/Action.h"

#include <string>
#include <vector>

// Named values that the game's makers can change for all players.
class RemoteSettings {
public:
    virtual ~RemoteSettings() = default;
    // Asks for the newest values and takes them over; then, or when that fails, calls back.
    virtual void Fetch(Callback<bool> onEnd) = 0;
    virtual std::vector<std::string> Keys() const = 0;
    virtual std::string Value(const std::string& key) const = 0;
};
