#include "cloud/client/CloudRequestState.h"

#include "framework/GameDebug.h"

CloudRequestState::CloudRequestState()
{
    GameDebug::Log("Cloud", " request need't to upload server!");
}

CloudRequestState::CloudRequestState(const HttpRequest& request)
    : result(request.GetResult())
    , responseCode(request.Status())
    , message(request.Error())
    , url(request.Url())
{
    static constexpr const char* Methods[] = { "GET", "POST", "PUT", "DELETE" };
    method = Methods[static_cast<int>(request.GetMethod())];
}
