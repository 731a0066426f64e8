/*
 * Transfers the body that belongs to a record, a text or a JPEG, and publishes it under an address
 * of its own. The record must have been saved first, as its id is part of every address used here.
 * Requests carry the head of the record's bucket and end with the host, like those of the record
 * itself.
 */
#include "cloud/client/CloudObjectBody.h"

#include "cloud/client/CloudBucket.h"
#include "cloud/client/CloudInitializing.h"
#include "cloud/client/CloudRequest.h"

using Method = HttpRequest::Method;
static constexpr int PublishedYears = 50;

std::string CloudObjectBody::Url() const
{
    return object.Bucket().Url("objects/" + object.Id() + "/body");
}

std::shared_ptr<HttpRequest> CloudObjectBody::Make(
    Method method, const std::string& url, CloudRequestKind kind, std::string body) const
{
    return CloudRequest::Make(method, url, kind, object.Bucket().Head(), std::move(body));
}

void CloudObjectBody::DownLoadText(Callback<const std::string&, const CloudRequestState&> onEnd) const
{
    const auto request = Make(Method::Get, Url(), CloudRequestKind::DownLoad);
    // There is no reader, as the body is plain text rather than JSON. The callback holds the
    // request instead and takes the text from it at the end.
    CloudInitializing::StartRoutine(
        CloudRequest::Run(request, nullptr, [request, onEnd](const CloudRequestState& state) {
            // What came with a failed request isn't passed on as the text; the caller gets "" and
            // the state.
            onEnd(state.IsSuccess() ? request->Body() : std::string(), state);
        }));
}

void CloudObjectBody::UploadTextBody(const std::string& text, CloudCallback onEnd) const
{
    CloudInitializing::StartRoutine(CloudRequest::Run(
        Make(Method::Put, Url(), CloudRequestKind::UploadText, text), nullptr, std::move(onEnd)));
}

void CloudObjectBody::UploadImgBody(const std::string& jpeg, CloudCallback onEnd) const
{
    CloudInitializing::StartRoutine(CloudRequest::Run(
        Make(Method::Put, Url(), CloudRequestKind::UploadImage, jpeg), nullptr, std::move(onEnd)));
}

void CloudObjectBody::Publish(Callback<const std::string&> onEnd) const
{
    DateTime expiry = DateTime::FromTicks(Clock::LocalNow());
    expiry.year += PublishedYears;
    // Filled by the reader and handed on by the end callback. It stays "" when the request fails
    // or the answer has no "url", and that is the caller's only sign of failure, since the state
    // isn't passed on.
    const auto address = std::make_shared<std::string>();
    CloudInitializing::StartRoutine(CloudRequest::Run(
        Make(Method::Post, Url() + "/publish", CloudRequestKind::Publish,
            Json { { "expiresAt", expiry.ToTicks() } }.dump()),
        [address](const Json& answer) { *address = answer.value("url", ""); },
        [address, onEnd](const CloudRequestState&) { onEnd(*address); }));
}
