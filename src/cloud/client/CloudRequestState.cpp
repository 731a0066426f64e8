/*
 * Copies the outcome out of an ended request.
 */
#include "cloud/client/CloudRequestState.h"

CloudRequestState::CloudRequestState(const HttpRequest& request)
    : result(request.GetResult())
    , responseCode(request.Status())
    , message(request.Error())
    , url(request.Url())
{
    // The method's enum value is the index, so the names must keep the enum's order.
    static constexpr const char* Methods[] = { "GET", "POST", "PUT", "DELETE" };
    method = Methods[static_cast<int>(request.GetMethod())];
}
