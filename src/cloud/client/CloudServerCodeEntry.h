#pragma once

#include "cloud/client/CloudRequestState.h"
#include "engine/core/JsonRecords.h"

// Calls functions that the server has.
class CloudServerCodeEntry {
public:
    CloudServerCodeEntry() = delete;

    // The answer, or null when it fails.
    static void Execute(const std::string& serverPoint, const Json& parameters,
        Callback<const Json&, const CloudRequestState&> onEnd);
};
