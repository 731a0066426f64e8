#pragma once

#include "engine/core/Action.h"

#include <cstdint>
#include <string>

// Keeps files of players in the cloud, each under a path that only its owner can use.
class FileStorage {
public:
    enum class Outcome { Success, NotFound, Changed, Failed };

    virtual ~FileStorage() = default;
    // "" when it fails, also for a file that is larger than that.
    virtual void Read(
        const std::string& path, std::size_t largest, Callback<Outcome, const std::string&> onEnd)
        = 0;
    // Over what this device has read or written last. What another one has put there since, stays: Changed.
    virtual void Write(const std::string& path, const std::string& bytes, Callback<Outcome> onEnd) = 0;
    virtual void Delete(const std::string& path, Callback<Outcome> onEnd) = 0;
};
