#pragma once

#include "engine/core/Action.h"
#include "engine/net/Http.h"

#include <string>

using WebRequestResult = HttpRequest::Result;

// What became of a request to the cloud.
struct CloudRequestState {
    CloudRequestState() = default; // there was nothing to send
    explicit CloudRequestState(const HttpRequest& request); // which has ended

    bool IsSuccess() const { return result == WebRequestResult::Success; }
    WebRequestResult result = WebRequestResult::Success;
    int responseCode = 200; // -1 without an answer
    std::string message; // "" when there was no error
    std::string url, method;
};

// Every call to the cloud ends with exactly one of these, on the main thread.
using CloudCallback = Callback<const CloudRequestState&>;
