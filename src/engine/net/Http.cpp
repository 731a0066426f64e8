/*
 * Runs web requests side by side on one curl multi handle, without blocking the frame. Send gives
 * the request to HttpRunner, which wraps it in a Transfer, sets up a curl handle and shares
 * ownership until the end. RunFrame lets curl move the data, during which ReadBody and ReadHeader
 * fill the request, and then turns each finished transfer into a Result. HttpRequest::End stores
 * that outcome and sets the signal that waiting routines look at. Since nothing is locked, all
 * calls have to come from one thread.
 */
#include "engine/net/Http.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <curl/curl.h>

namespace {
// One redirect more and curl gives up with an error code, which ends the request as a
// ConnectionError.
constexpr long MaxRedirects = 5;
}

// Moves all requests on. It keeps each one alive until its end.
class HttpRunner {
public:
    static HttpRunner& Instance()
    {
        static HttpRunner runner;
        return runner;
    }

    void Start(const std::shared_ptr<HttpRequest>& request);
    void Abort(HttpRequest& request);
    void RunFrame();
    void Stop();
    int RunningCount() const { return static_cast<int>(running.size()); }

private:
    using Result = HttpRequest::Result;

    // It is held by pointer because curl keeps its address for the callbacks, and the vector may
    // move its elements as it grows.
    struct Transfer {
        std::shared_ptr<HttpRequest> request;
        CURL* curl = nullptr;
        curl_slist* headers = nullptr;
        bool isTooLarge = false;
    };
    using Transfers = std::vector<std::unique_ptr<Transfer>>;

    HttpRunner()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        curl = curl_multi_init();
    }
    ~HttpRunner()
    {
        // The easy handles must leave the multi handle before that is cleaned up.
        Stop();
        curl_multi_cleanup(curl);
    }

    void SetUp(Transfer& transfer);
    void End(CURL* easy, CURLcode code);
    void Forget(Transfers::iterator transfer);
    static std::size_t ReadBody(const char* bytes, std::size_t, std::size_t size, Transfer* transfer);
    static std::size_t ReadHeader(const char* bytes, std::size_t, std::size_t size, Transfer* transfer);

    CURLM* curl;
    Transfers running;
};

void HttpRunner::Start(const std::shared_ptr<HttpRequest>& request)
{
    auto transfer = std::make_unique<Transfer>();
    transfer->request = request;
    transfer->curl = curl_easy_init();
    // The options must be complete before the handle joins the multi handle, which may start on it
    // at the next RunFrame.
    SetUp(*transfer);
    curl_multi_add_handle(curl, transfer->curl);
    running.push_back(std::move(transfer));
}

void HttpRunner::SetUp(Transfer& transfer)
{
    const HttpRequest& request = *transfer.request;
    auto set
        = [easy = transfer.curl](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    static constexpr const char* MethodNames[] = { "GET", "POST", "PUT", "DELETE" };

    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // A redirected request would show its headers, such as a login token, to another server.
    set(CURLOPT_FOLLOWLOCATION, request.headers.empty() ? 1L : 0L);
    set(CURLOPT_MAXREDIRS, MaxRedirects);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.timeout * 1000));
    set(CURLOPT_TIMEOUT_MS, static_cast<long>(std::ceil(request.timeLimit * 1000)));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, std::max(1L, std::lround(request.timeout)));

    // Curl does not copy the bytes given as POSTFIELDS; it reads them from the request, which the
    // Transfer keeps alive. A Post or Put without a body states a length of zero, or curl would
    // look for data elsewhere. POSTFIELDS also turns the request into a POST, so the method's own
    // name is set afterwards.
    if (request.requestBody) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.requestBody->size()));
        set(CURLOPT_POSTFIELDS, request.requestBody->data());
    } else if (request.method == HttpRequest::Method::Post || request.method == HttpRequest::Method::Put) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t { 0 });
        set(CURLOPT_POSTFIELDS, "");
    }
    set(CURLOPT_CUSTOMREQUEST, MethodNames[static_cast<int>(request.method)]);

    auto addHeader = [&](const std::string& line) {
        transfer.headers = curl_slist_append(transfer.headers, line.c_str());
    };
    // Curl reads a name with a colon and nothing behind it as an order to drop that header. A
    // header that is meant to be empty is therefore written with a semicolon, which curl sends as
    // a name with an empty value.
    for (const auto& [name, value] : request.headers)
        addHeader(value.empty() ? name + ";" : name + ": " + value);
    // A name without a value takes out a header that curl would add.
    for (const char* added : { "accept", "expect", "content-type" })
        if (std::none_of(request.headers.begin(), request.headers.end(),
                [&](const auto& header) { return Strings::ToLower(header.first) == added; }))
            addHeader(added + std::string(":"));
    set(CURLOPT_HTTPHEADER, transfer.headers);

    set(CURLOPT_WRITEFUNCTION, &ReadBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_HEADERFUNCTION, &ReadHeader);
    set(CURLOPT_HEADERDATA, &transfer);
}

// Curl calls this for each piece of the body. The piece that breaks the limit is counted but not
// kept: with a limit of 100, pieces of 60 and 50 leave received at 110 and the body at 60. An
// answer of exactly 100 is still accepted.
std::size_t HttpRunner::ReadBody(const char* bytes, std::size_t, std::size_t size, Transfer* transfer)
{
    HttpRequest& request = *transfer->request;
    request.received += static_cast<std::int64_t>(size);
    transfer->isTooLarge = request.received > request.sizeLimit;
    if (transfer->isTooLarge)
        return 0; // ends the transfer
    request.body.append(bytes, size);
    return size;
}

std::size_t HttpRunner::ReadHeader(const char* bytes, std::size_t, std::size_t size, Transfer* transfer)
{
    // Curl hands over one whole line at a time, not ended by a zero. It is cut at the first colon,
    // so a value such as 10:20 stays whole; the blank line at the end has none and is skipped.
    // Names are stored in lower case for ResponseHeader, and of a repeated header the last value
    // stays.
    const std::string_view line { bytes, size };
    auto& headers = transfer->request->responseHeaders;
    if (line.starts_with("HTTP/"))
        headers.clear(); // those before belong to a redirection
    else if (const std::size_t colon = line.find(':'); colon != line.npos)
        headers[Strings::ToLower(Strings::Trim(line.substr(0, colon)))]
            = Strings::Trim(line.substr(colon + 1));
    return size;
}

void HttpRunner::RunFrame()
{
    int unused = 0;
    // This does what can be done at once and returns without waiting, so a request moves on only
    // as often as frames run.
    curl_multi_perform(curl, &unused);
    while (CURLMsg* message = curl_multi_info_read(curl, &unused))
        if (message->msg == CURLMSG_DONE)
            End(message->easy_handle, message->data.result);
}

void HttpRunner::End(CURL* easy, CURLcode code)
{
    const auto found
        = std::find_if(running.begin(), running.end(), [&](const auto& t) { return t->curl == easy; });
    // Everything needed is taken out first, because Forget destroys the Transfer and the curl
    // handle. This pointer may be the last one that keeps the request alive.
    const std::shared_ptr<HttpRequest> request = (*found)->request;
    const bool isTooLarge = (*found)->isTooLarge;
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    Forget(found);

    // The size comes first: a callback that returns 0 makes curl report a write error, which would
    // otherwise pass for a ConnectionError. The status is looked at last, as curl counts an answer
    // of 404 as a transfer that went well.
    if (isTooLarge)
        request->End(Result::DataProcessingError, static_cast<int>(status), "The answer is too large");
    else if (code != CURLE_OK)
        request->End(Result::ConnectionError, -1, curl_easy_strerror(code));
    else if (status >= 400)
        request->End(Result::ProtocolError, static_cast<int>(status), "HTTP " + std::to_string(status));
    else
        request->End(Result::Success, static_cast<int>(status), "");
}

void HttpRunner::Forget(Transfers::iterator transfer)
{
    // The order matters: the handle leaves the multi handle, then it is freed, and only then the
    // header list that it points to.
    curl_multi_remove_handle(curl, (*transfer)->curl);
    curl_easy_cleanup((*transfer)->curl);
    curl_slist_free_all((*transfer)->headers);
    running.erase(transfer);
}

void HttpRunner::Abort(HttpRequest& request)
{
    const auto found = std::find_if(
        running.begin(), running.end(), [&](const auto& t) { return t->request.get() == &request; });
    // A request that was not sent or has already ended is not in the list, so aborting it changes
    // nothing and its result stays.
    if (found == running.end())
        return;
    const std::shared_ptr<HttpRequest> held = (*found)->request;
    Forget(found);
    held->End(Result::ConnectionError, -1, "Aborted");
}

void HttpRunner::Stop()
{
    // The front is looked up anew each time, as Forget shifts the list. These requests are
    // abandoned, not ended: their result stays InProgress.
    while (!running.empty()) {
        const std::shared_ptr<HttpRequest> request = running.front()->request;
        Forget(running.begin());
        request->finished.Abandon();
    }
}

std::shared_ptr<HttpRequest> HttpRequest::Make(Method method, std::string url)
{
    // The constructor is private, which make_shared cannot reach. Requests must live in a
    // shared_ptr, because Send calls shared_from_this.
    return std::shared_ptr<HttpRequest>(new HttpRequest(method, std::move(url)));
}

HttpRequest::HttpRequest(Method requestMethod, std::string requestUrl)
    : method(requestMethod)
    , url(std::move(requestUrl))
{
}

HttpRequest& HttpRequest::SetHeader(const std::string& name, const std::string& value)
{
    // A line break would end the header early and let the rest of the value pass as a header of
    // its own.
    if ((name + value).find_first_of("\r\n") != std::string::npos)
        Log::Error("A request's header {} has a line break and is left out", Strings::Trim(name));
    else
        headers[name] = value;
    return *this;
}

HttpRequest& HttpRequest::SetBody(std::string bytes)
{
    requestBody = std::move(bytes);
    return *this;
}

HttpRequest& HttpRequest::SetTimeout(float seconds)
{
    timeout = seconds;
    return *this;
}

HttpRequest& HttpRequest::SetTimeLimit(float seconds)
{
    timeLimit = seconds;
    return *this;
}

HttpRequest& HttpRequest::SetSizeLimit(std::int64_t bytes)
{
    sizeLimit = bytes;
    return *this;
}

void HttpRequest::Send()
{
    sentBody = requestBody.value_or("");
    // The runner now owns a share, so the caller may let go of the request while it runs.
    HttpRunner::Instance().Start(shared_from_this());
}

void HttpRequest::Abort()
{
    HttpRunner::Instance().Abort(*this);
}

void HttpRequest::End(Result outcome, int answeredStatus, std::string errorText)
{
    result = outcome;
    status = answeredStatus;
    error = std::move(errorText);
    // The signal is set last, so whoever wakes up finds the result, status and error already in
    // place.
    finished.Set();
}

std::string HttpRequest::ResponseHeader(std::string_view name) const
{
    const auto found = responseHeaders.find(Strings::ToLower(name));
    return found == responseHeaders.end() ? std::string() : found->second;
}

namespace Http {
void RunFrame()
{
    HttpRunner::Instance().RunFrame();
}
int RunningCount()
{
    return HttpRunner::Instance().RunningCount();
}
void Stop()
{
    HttpRunner::Instance().Stop();
}
}
