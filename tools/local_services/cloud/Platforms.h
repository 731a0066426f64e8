#pragma once

#include "engine/core/JsonRecords.h"
#include "local_services/cloud/Database.h"

// Plays the platforms at which players have accounts, such as "google". Whoever gives a name there is that
// player: it is all pretence, and only good for trying things out.
class Platforms {
public:
    explicit Platforms(Database& in);

    // The player, with a proof that holds for an hour: { "id", "name", "proof", "picture" }
    Json SignIn(const std::string& platform, const std::string& name);
    // All others who have ever signed in there are his friends: a list of { "id", "name", "picture" }
    Json Friends(const std::string& platform, const std::string& proof) const;
    // The id of the player to whom the platform gave this proof; "" for a false one.
    std::string PlayerOf(const std::string& platform, const std::string& proof) const;

private:
    Database& database;
};
