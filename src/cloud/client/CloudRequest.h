#pragma once

#include "cloud/client/CloudRequestState.h"
#include "cloud/client/HeadLoader.h"
#include "engine/core/JsonRecords.h"

// One request to the cloud: made, sent, its answer checked and read.
namespace CloudRequest {
using Reader = std::function<void(Json& answer)>; // it may take what it wants

std::shared_ptr<HttpRequest> Make(HttpRequest::Method method, const std::string& url, CloudRequestKind kind,
    const HeadParameters& to, std::string body = {});

// Sends it and calls `onEnd` with the outcome. A successful answer must be JSON if there is a reader, which
// gets it first; what the reader throws turns the outcome into a failure.
Routine Run(std::shared_ptr<HttpRequest> request, Reader read, CloudCallback onEnd);
}
