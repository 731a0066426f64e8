#pragma once

#include "cloud/client/HeadParameters.h"

class HttpRequest;

// What is asked of the server, as far as it makes a difference to a request's headers.
enum class CloudRequestKind {
    Register,
    Login,
    LoginWithToken,
    RefreshUser,
    Query,
    UpdateUser,
    UpdateObject,
    Delete,
    ServerCode,
    DownLoad,
    UploadImage,
    UploadText,
    Publish
};

// Gives requests the headers that their server expects.
namespace HeadLoader {
void SetHead(HttpRequest& request, CloudRequestKind kind, const HeadParameters& to);
}
