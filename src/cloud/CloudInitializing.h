#pragma once

#include <string_view>

// Sets up the connection to the cloud.
class CloudInitializing {
public:
    CloudInitializing() = delete;

    static inline bool IsDebug = false; // logs what passes

    static void Init(std::string_view appId, std::string_view site) { }
};
