#pragma once

#include <string>

enum class CloudServerType {
    None,
    Kii, // one that keeps files, or has the older form of accounts
    Quillvane // our own
};

// Where a request goes, and in whose name. Buckets and users take a copy when they are made, so those made
// before a login keep the token of that moment.
struct HeadParameters {
    std::string token, appId, appKey;
    CloudServerType serverType = CloudServerType::None;
    std::string url; // without a slash at the end
};
