#pragma once

#include "local_services/cloud/Accounts.h"
#include "local_services/cloud/Races.h"

#include <mutex>

namespace httplib {
class Server;
struct Request;
struct Response;
}

// The game's cloud: accounts, records with bodies, queries and server code, under /api/. Everything is kept
// in one file, so that a restart loses nothing. It checks who asks: players read and write what is their own.
class CloudServer {
public:
    explicit CloudServer(const std::string& databaseFile); // ":memory:" for a test

    void Serve(httplib::Server& server);
    // What the game's makers give all players, such as mail. makers.json is an example.
    void Provide(const std::string& file);

    RaceRules& Rules() { return races.rules; } // before it serves

private:
    struct Call;
    using Handler = Json (CloudServer::*)(const Call& call);

    void Answer(const httplib::Request& request, httplib::Response& response, Handler handler);

    // --- What it answers; null for nothing, or for what is sent already ---
    Json SignInAtPlatform(const Call& call);
    Json PlatformPicture(const Call& call);
    Json PlatformFriends(const Call& call);
    Json Login(const Call& call);
    Json Register(const Call& call);
    Json User(const Call& call);
    Json Create(const Call& call);
    Json Object(const Call& call);
    Json Query(const Call& call);
    Json Body(const Call& call);
    Json Publish(const Call& call);
    Json Published(const Call& call);
    Json ServerCode(const Call& call);

    std::string WhoIsMeant(const std::string& who, const std::string& asker) const;
    Json JoinRace(const Call& call);
    Json ChangeRace(const Call& call, const std::string& table, const std::string& id);
    Json DeleteAccount(const Asker& user);

    std::mutex oneAtATime;
    Database database;
    Accounts accounts { database };
    Buckets buckets { database };
    Races races { buckets };
};
