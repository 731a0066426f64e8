#pragma once

#include "cloud/client/CloudBucket.h"

// A bucket on the server that keeps large files, if there is one. Until its address is known it is a usual
// one.
class CloudFileBucket : public CloudBucket {
public:
    explicit CloudFileBucket(std::string name, BucketScope scope = BucketScope::Application);

    static void LoadFileServerInfo(); // after each login, until it is there
    static void Forget() { fileServer.reset(); }

private:
    static inline std::optional<CloudObject> fileServer;
};
