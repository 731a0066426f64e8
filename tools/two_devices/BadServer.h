/*
 * Serves the cloud over HTTP and makes a chosen share of the requests fail in two ways: some are
 * refused before the cloud sees them, others are carried out and then answered with an error. The
 * two throws are independent, so at 20 percent about 64 of 100 requests get through both.
 */
#pragma once

#include "local_services/cloud/CloudServer.h"
#include "support/TestServer.h"

#include <atomic>
#include <random>

// The cloud, which has bad moments.
class BadServer {
public:
    explicit BadServer(const std::string& databaseFile)
        : cloud(databaseFile)
        , database(databaseFile)
    {
        cloud.Rules().pointsAtOnce = cloud.Rules().totalScore; // the phones' clocks are quick
        cloud.Serve(web);
        web.set_pre_routing_handler([this](const auto&, httplib::Response& response) {
            if (!IsBadMoment())
                return httplib::Server::HandlerResponse::Unhandled;
            response.status = 503;
            return httplib::Server::HandlerResponse::Handled;
        });
        web.set_post_routing_handler([this](const auto&, httplib::Response& response) {
            if (!IsBadMoment())
                return;
            response.status = 500; // it has done what it was asked, but nobody hears of it
            response.body.clear();
        });
    }

    std::string Url() const { return web.Url(); }
    // The records of a table.
    std::vector<Json> Records(const std::string& table)
    {
        std::vector<Json> records;
        for (const Database::Row& row :
            database.Run("SELECT fields FROM objects WHERE bucket = ?", { table }))
            records.push_back(ParseJson(row[0]));
        return records;
    }

    // Atomic, since it is changed from outside while the server's threads read it.
    std::atomic<int> troublePercent = 0;

private:
    // The remainder is 0 to 99, so 0 percent makes no moment bad and 100 makes every one bad.
    bool IsBadMoment() { return static_cast<int>(std::random_device()() % 100) < troublePercent; }

    CloudServer cloud;
    Database database;
    TestServer web;
};
