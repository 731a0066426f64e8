#pragma once

#include <httplib.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// A real web server on this machine, for the length of a test.
class TestServer : public httplib::Server {
public:
    TestServer()
        : port(bind_to_any_port("127.0.0.1"))
        , thread([this] { listen_after_bind(); })
    {
        set_keep_alive_max_count(1); // a kept connection would hold up the end
        while (!is_running())
            std::this_thread::yield();
    }
    // Not with stop(): it closes the socket while the thread may be about to wait at it, and by then the number can
    // belong to another server, where nobody wakes it.
    ~TestServer() override
    {
        const socket_t socket = svr_sock_.exchange(INVALID_SOCKET);
        shutdown(socket, SHUT_RDWR);
        thread.join();
        close(socket);
    }

    std::string Url(const std::string& path = {}) const
    {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }

private:
    int port;
    std::thread thread;
};
