/*
 * Makes, sends and settles one request to the cloud. Make fits it with headers, time limit and
 * body; Run sends it, waits, lets the reader take a successful answer, logs the outcome and hands
 * it to the callback. The reader's failures end up in the same state object that the callback
 * gets, so callers have one place to look.
 */
#include "cloud/client/CloudRequest.h"

#include "engine/core/ParseJson.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"

namespace {
constexpr std::string_view Tag = "Cloud";
constexpr float LongestSeconds = 120; // even if something still trickles in
constexpr std::size_t LongestLog = 2000;

// A log must not tell who a player is, or let anybody log in as him.
bool IsSecret(const CloudRequestState& state)
{
    // What follows "/users" is personal unless it leads to a bucket: ".../users/me" is secret,
    // ".../users/me/buckets/x" is not.
    const std::size_t users = state.url.find("/users");
    return state.url.ends_with("/oauth2/token") || state.url.find("/FileServerBucket/") != state.url.npos
        || (users != state.url.npos && state.url.find("/buckets/", users) == state.url.npos);
}

void Log(const HttpRequest& request, const CloudRequestState& state)
{
    if (GameDebug::IsClosed())
        return;
    // The query part is cut off, so what stands behind the '?' stays out of the log.
    const std::string address = state.url.substr(0, state.url.find('?'));
    const std::string outcome = fmt::format(
        "{} {}: {} {} {}", state.method, address, state.responseCode, EnumName(state.result), state.message);
    if (IsSecret(state))
        GameDebug::Log(Tag, outcome);
    else
        GameDebug::Log(Tag, "{}\nsent: {}\nanswer: {}", outcome, request.SentBody().substr(0, LongestLog),
            request.Body().substr(0, LongestLog));
}

void Read(const HttpRequest& request, const CloudRequest::Reader& read, CloudRequestState& state)
{
    Json answer = ParseJson(request.Body(), false);
    // Only an object or an array counts as an answer; a bare number or string fails here and the
    // reader never sees it.
    if (!answer.is_structured()) {
        state.result = WebRequestResult::DataProcessingError;
        return;
    }
    try {
        read(answer);
    } catch (const std::exception& e) {
        // What the reader had already stored before it threw stays stored; only the outcome
        // changes.
        state.result = WebRequestResult::ProtocolError;
        GameDebug::LogError(Tag, "The answer lacks something: {}", e.what());
    }
}
}

std::shared_ptr<HttpRequest> CloudRequest::Make(HttpRequest::Method method, const std::string& url,
    CloudRequestKind kind, const HeadParameters& to, std::string body)
{
    const auto request = HttpRequest::Make(method, url);
    HeadLoader::SetHead(*request, kind, to);
    request->SetTimeLimit(LongestSeconds);
    if (!body.empty())
        request->SetBody(std::move(body));
    return request;
}

Routine CloudRequest::Run(std::shared_ptr<HttpRequest> request, Reader read, CloudCallback onEnd)
{
    request->Send();
    co_await request->Finished();
    CloudRequestState state(*request);
    if (state.IsSuccess() && read)
        Read(*request, read, state);
    // Logged after reading, so that the log shows the same result as the callback gets.
    Log(*request, state);
    onEnd(state);
}
