#pragma once

#include "engine/core/Routine.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A web request: set it up, Send it, then read the outcome. Any number can be under way; everything happens
// on the main thread, between frames. `co_await request->Finished()` waits for its end.
class HttpRequest final : public std::enable_shared_from_this<HttpRequest> {
public:
    enum class Method { Get, Post, Put, Delete };
    enum class Result {
        InProgress,
        Success, // status below 400
        ConnectionError, // status -1
        ProtocolError, // status 400 and above
        DataProcessingError
    };

    static std::shared_ptr<HttpRequest> Make(Method method, std::string url);

    HttpRequest& SetHeader(
        const std::string& name, const std::string& value); // no other headers are invented
    HttpRequest& SetBody(std::string bytes);
    HttpRequest& SetTimeout(float seconds); // without any progress; 30 at first
    HttpRequest& SetTimeLimit(float seconds); // altogether, however it goes on; none at first
    HttpRequest& SetSizeLimit(
        std::int64_t bytes); // a larger answer is a DataProcessingError; 64 MiB at first

    void Send();
    void Abort(); // ends it as a ConnectionError
    const Signal& Finished() const { return finished; }

    Method GetMethod() const { return method; }
    const std::string& Url() const { return url; }
    Result GetResult() const { return result; }
    int Status() const { return status; }
    const std::string& Error() const { return error; } // "" when none
    const std::string& Body() const { return body; }
    std::int64_t BytesReceived() const { return received; } // grows while it runs
    const std::string& SentBody() const { return sentBody; }
    std::string ResponseHeader(std::string_view name) const; // case does not matter; "" when there is none

private:
    friend class HttpRunner;
    HttpRequest(Method method, std::string url);
    void End(Result outcome, int answeredStatus, std::string errorText);

    Method method;
    std::string url;
    std::map<std::string, std::string> headers;
    std::optional<std::string> requestBody;
    float timeout = 30;
    float timeLimit = 0; // 0 for none
    std::int64_t sizeLimit = 64 << 20;
    Signal finished;
    Result result = Result::InProgress;
    int status = 0;
    std::string error, body, sentBody;
    std::int64_t received = 0;
    std::map<std::string, std::string> responseHeaders;
};

namespace Http {
void RunFrame(); // moves requests on and delivers what has ended
int RunningCount(); // tools hold virtual time to real time while it is not 0
void Stop(); // ends all requests, at the end of the program
}
