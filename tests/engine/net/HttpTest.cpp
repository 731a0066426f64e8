#include "engine/net/Http.h"
#include "support/TestServer.h"

#include <gtest/gtest.h>

namespace {

using Method = HttpRequest::Method;
using Result = HttpRequest::Result;

void Await(const std::shared_ptr<HttpRequest>& request)
{
    request->Send();
    while (request->GetResult() == Result::InProgress) {
        Http::RunFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

Routine SetWhenFinished(std::shared_ptr<HttpRequest> request, int* count)
{
    co_await request->Finished();
    ++*count;
}

TEST(HttpTest, SendsWhatItWasToldAndNothingElse)
{
    TestServer server;
    httplib::Request seen;
    server.Put("/save", [&](const httplib::Request& request, httplib::Response& response) {
        seen = request;
        response.set_header("X-Session", "abc");
        response.set_content("answer", "text/plain");
    });
    const auto request = HttpRequest::Make(Method::Put, server.Url("/save?x=1"));
    request->SetHeader("X-Token", "t").SetHeader("Content-Type", "application/json").SetBody("{}");
    request->SetHeader("X-Bad", "a\r\nInjected: 1");
    int count = 0;
    SetWhenFinished(request, &count);
    Await(request);
    EXPECT_EQ(count, 1);
    EXPECT_EQ(request->GetResult(), Result::Success);
    EXPECT_EQ(request->Status(), 200);
    EXPECT_EQ(request->Body(), "answer");
    EXPECT_EQ(request->BytesReceived(), 6);
    EXPECT_EQ(request->ResponseHeader("x-session"), "abc");
    EXPECT_EQ(request->SentBody(), "{}");

    EXPECT_EQ(seen.body, "{}");
    EXPECT_EQ(seen.get_header_value("X-Token"), "t");
    for (const char* header : { "Accept", "User-Agent", "Expect", "X-Bad", "Injected" })
        EXPECT_FALSE(seen.has_header(header)) << header;
}

TEST(HttpTest, TellsKindsOfFailureApart)
{
    TestServer server;
    server.Get("/large",
        [](const auto&, auto& response) { response.set_content(std::string(5000, 'x'), "text/plain"); });
    server.Get("/short", [](const auto&, auto& response) {
        response.set_content_provider(
            5000, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
                sink.write("only this", 9);
                return false;
            });
    });
    server.Get("/silent", [](const auto&, auto&) { std::this_thread::sleep_for(std::chrono::seconds(3)); });
    server.Get("/to-file", [](const auto&, auto& response) { response.set_redirect("file:///etc/passwd"); });

    const struct {
        std::string url;
        Result result;
        int status;
    } cases[] = {
        { server.Url("/none"), Result::ProtocolError, 404 },
        { server.Url("/large"), Result::DataProcessingError, 200 },
        { server.Url("/short"), Result::ConnectionError, -1 },
        { server.Url("/silent"), Result::ConnectionError, -1 },
        { server.Url("/to-file"), Result::ConnectionError, -1 },
        { "http://127.0.0.1:1/", Result::ConnectionError, -1 },
        { "file:///etc/passwd", Result::ConnectionError, -1 },
        { "no address", Result::ConnectionError, -1 },
    };
    for (const auto& c : cases) {
        const auto request = HttpRequest::Make(Method::Get, c.url);
        request->SetSizeLimit(1000).SetTimeout(1);
        Await(request);
        EXPECT_EQ(request->GetResult(), c.result) << c.url;
        EXPECT_EQ(request->Status(), c.status) << c.url;
        EXPECT_NE(request->Error(), "") << c.url;
        EXPECT_EQ(Http::RunningCount(), 0);
    }
}

TEST(HttpTest, AnAbortedRequestEndsAtOnce)
{
    TestServer server;
    const auto request = HttpRequest::Make(Method::Get, server.Url("/"));
    int count = 0;
    SetWhenFinished(request, &count);
    request->Send();
    EXPECT_EQ(Http::RunningCount(), 1);
    request->Abort();
    EXPECT_EQ(count, 1);
    EXPECT_EQ(request->GetResult(), Result::ConnectionError);
    EXPECT_EQ(Http::RunningCount(), 0);
}

}
