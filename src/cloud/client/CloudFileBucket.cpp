/*
 * Sends a bucket's requests to a separate file server once LoadFileServerInfo has found a record
 * that describes it.
 */
#include "cloud/client/CloudFileBucket.h"

#include "framework/GameDebug.h"

CloudFileBucket::CloudFileBucket(std::string name, BucketScope scope)
    : CloudBucket(std::move(name), scope)
{
    // Replaces the whole head that the base class took, token included. This is decided once, so a
    // bucket made before the record arrived stays with the usual server.
    if (fileServer)
        head = { .token = fileServer->Get<std::string>("Token"),
            .appId = fileServer->Get<std::string>("AppId"),
            .appKey = fileServer->Get<std::string>("AppKey"),
            .serverType = CloudServerType::Kii,
            .url = fileServer->Get<std::string>("Url") };
}

void CloudFileBucket::LoadFileServerInfo()
{
    if (fileServer)
        return;
    // A failed or empty query leaves `fileServer` unset, so the next call asks again.
    CloudBucket("FileServerBucket").Query({}, [](const auto& found, const CloudRequestState& state) {
        if (!state.IsSuccess())
            GameDebug::LogError("Cloud", "load file server faile!");
        else if (found.empty())
            GameDebug::Log("Cloud", "you didn't config file server!");
        else
            fileServer = found.front();
    });
}
