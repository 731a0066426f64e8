#pragma once

#include "engine/core/JsonRecords.h"

#include <httplib.h>

// A player who asks the server whatever he likes, without a game.
class CloudPlayer {
public:
    struct Answer {
        int status;
        Json content;
    };

    // He makes himself an account, if need be.
    CloudPlayer(const std::string& serverUrl, const std::string& name,
        const std::string& password = "12345678", const std::string& platform = "")
        : url(serverUrl)
    {
        Json account { { "loginName", name }, { "password", password }, { "platform", platform } };
        Post("/api/apps/test/users", account);
        account["username"] = name;
        const Json login = Post("/api/oauth2/token", account).content;
        id = login.at("id");
        token = login.at("access_token");
    }

    Answer Post(const std::string& path, const Json& content) const
    {
        httplib::Client client(url);
        const auto response
            = client.Post(path, { { "quillvane-token", token } }, content.dump(), "application/json");
        if (!response)
            return { -1, nullptr };
        return { response->status, Json::parse(response->body) };
    }
    int Delete(const std::string& path) const
    {
        return httplib::Client(url).Delete(path, { { "quillvane-token", token } })->status;
    }

    static std::string Table(const std::string& name) { return "/api/apps/test/buckets/" + name + "/"; }
    std::vector<Json> Find(const std::string& table, const std::string& room = "") const
    {
        const Json clause = room.empty()
            ? Json { { "type", "all" } }
            : Json { { "type", "eq" }, { "field", "roomId" }, { "value", room } };
        return Post(Table(table) + "query", { { "bucketQuery", { { "clause", clause } } } })
            .content.at("results");
    }
    Answer Change(const std::string& table, const Json& record, const Json& changes) const
    {
        return Post(Table(table) + "objects/" + record.at("_id").get<std::string>(), changes);
    }

    // His seat in a race: "user", "room" and "player".
    Json Join(const std::string& leaves = "") const
    {
        return Post("/api/apps/test/server-code/versions/current/join_race",
            { { "name", "Anna" }, { "head", "portrait3" }, { "leaves", leaves } })
            .content;
    }

    std::string id;

private:
    std::string url, token;
};
