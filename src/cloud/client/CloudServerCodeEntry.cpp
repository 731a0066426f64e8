/*
 * Calls a named function on the server by a POST with the parameters as JSON, and passes on what
 * it answers. Null parameters are sent as no body at all.
 */
#include "cloud/client/CloudServerCodeEntry.h"

#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudRequest.h"

void CloudServerCodeEntry::Execute(const std::string& serverPoint, const Json& parameters,
    Callback<const Json&, const CloudRequestState&> onEnd)
{
    const HeadParameters& to = CloudInitializing::Current();
    const std::string url
        = fmt::format("{}/api/apps/{}/server-code/versions/current/{}", to.url, to.appId, serverPoint);
    // Shared by both callbacks: the reader fills it before the outcome is reported, and after a
    // failed request it is still null.
    const auto answer = std::make_shared<Json>();
    CloudInitializing::StartRoutine(CloudRequest::Run(
        CloudRequest::Make(HttpRequest::Method::Post, url, CloudRequestKind::ServerCode, to,
            parameters.is_null() ? "" : parameters.dump()),
        [answer](const Json& json) { *answer = json; },
        [answer, onEnd](const CloudRequestState& state) { onEnd(*answer, state); }));
}
