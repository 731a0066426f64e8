#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The addresses that tell whether there is a network. Without any, the game never looks for one.
struct NetCheckSetting : PackagedSetting {
    struct Target {
        std::string tag; // its name in statistics
        std::string url;
        JSON_FIELDS(Target, tag, url)
    };
    std::vector<Target> targets;
    JSON_FIELDS_DERIVED(NetCheckSetting, PackagedSetting, targets)
};
