#include "local_services/Trouble.h"

#include <httplib.h>
#include <memory>
#include <thread>

namespace {
using namespace std::chrono_literals;

void Drip(httplib::Response& response)
{
    const auto bytes = std::make_shared<std::string>(std::move(response.body));
    response.body.clear();
    response.headers.erase("Content-Length");
    response.set_content_provider(bytes->size(), "application/octet-stream",
        [bytes](std::size_t offset, std::size_t, httplib::DataSink& sink) {
            std::this_thread::sleep_for(1s);
            return sink.write(bytes->data() + offset, 1);
        });
}

void Lie(httplib::Response& response)
{
    if (!response.body.empty())
        response.body[response.body.size() / 2] ^= 1;
}
}

bool MakeTrouble(httplib::Server& server, std::string_view kind)
{
    using Result = httplib::Server::HandlerResponse;
    if (kind == "refuse")
        server.set_pre_routing_handler([](const auto&, httplib::Response& response) {
            response.status = 503;
            return Result::Handled;
        });
    else if (kind == "silence")
        server.set_pre_routing_handler([](const auto&, auto&) {
            std::this_thread::sleep_for(24h);
            return Result::Handled;
        });
    else if (kind == "drip")
        server.set_post_routing_handler([](const auto&, httplib::Response& response) { Drip(response); });
    else if (kind == "lie")
        server.set_post_routing_handler([](const auto&, httplib::Response& response) { Lie(response); });
    else
        return false;
    return true;
}
