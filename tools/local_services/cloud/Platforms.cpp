/*
 * Keeps the pretended platforms' players and proofs in two tables of the shared database. SignIn
 * writes to both and hands out a new proof; Friends has PlayerOf turn that proof back into a
 * player's id and lists the others on the same platform. The table holds a proof's hash instead of
 * the proof, along with the time at which it runs out.
 */
#include "local_services/cloud/Platforms.h"

#include "engine/core/Clock.h"
#include "local_services/cloud/Refusal.h"
#include "local_services/cloud/Secrets.h"

static constexpr Ticks ProofHolds = 3600 * TicksPerSecond;
static constexpr std::size_t IdLength = 20;

static std::string PictureOf(const std::string& platform, const std::string& player)
{
    return "/platforms/" + platform + "/pictures/" + player;
}

Platforms::Platforms(Database& in)
    : database(in)
{
    database.Run(
        "CREATE TABLE IF NOT EXISTS proofs (hash TEXT PRIMARY KEY, platform TEXT, player TEXT, until "
        "INTEGER)");
    database.Run(
        "CREATE TABLE IF NOT EXISTS platform_players (platform TEXT, id TEXT, name TEXT, PRIMARY KEY "
        "(platform, id))");
}

Json Platforms::SignIn(const std::string& platform, const std::string& name)
{
    if (name.empty())
        throw Refusal(400, "Who is it?");
    const std::string proof = Secrets::Random();
    // The id follows from platform and name alone, so signing in again gives the same player, and
    // the same name on another platform is hashed from a different text.
    const std::string player = Secrets::HashOf(platform + "/" + name).substr(0, IdLength);
    // Proofs that have run out are cleared away at each sign-in.
    database.Run("DELETE FROM proofs WHERE until < ?", { Clock::UtcNow() });
    database.Run("INSERT INTO proofs VALUES (?, ?, ?, ?)",
        { Secrets::HashOf(proof), platform, player, Clock::UtcNow() + ProofHolds });
    // Replaces the row from an earlier sign-in, as platform and id are the key.
    database.Run("INSERT OR REPLACE INTO platform_players VALUES (?, ?, ?)", { platform, player, name });
    return { { "id", player }, { "name", name }, { "proof", proof },
        { "picture", PictureOf(platform, player) } };
}

Json Platforms::Friends(const std::string& platform, const std::string& proof) const
{
    const std::string player = PlayerOf(platform, proof);
    if (player.empty())
        throw Refusal(401, "Sign in first");
    Json friends = Json::array();
    for (const auto& row : database.Run(
             "SELECT id, name FROM platform_players WHERE platform = ? AND id != ?", { platform, player }))
        friends.push_back(
            { { "id", row[0] }, { "name", row[1] }, { "picture", PictureOf(platform, row[0]) } });
    return friends;
}

std::string Platforms::PlayerOf(const std::string& platform, const std::string& proof) const
{
    // A proof counts only at the platform that gave it, up to and including its last moment.
    const auto found
        = database.Run("SELECT player FROM proofs WHERE hash = ? AND platform = ? AND until >= ?",
            { Secrets::HashOf(proof), platform, Clock::UtcNow() });
    return found.empty() ? "" : found.front().front();
}
