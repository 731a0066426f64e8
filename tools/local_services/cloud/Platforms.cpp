#include "local_services/cloud/Platforms.h"

#include "engine/core/Clock.h"
#include "local_services/cloud/Refusal.h"
#include "local_services/cloud/Secrets.h"

static constexpr Ticks ProofHolds = 3600 * TicksPerSecond;
static constexpr std::size_t IdLength = 20;

Platforms::Platforms(Database& in)
    : database(in)
{
    database.Run(
        "CREATE TABLE IF NOT EXISTS proofs (hash TEXT PRIMARY KEY, platform TEXT, player TEXT, until "
        "INTEGER)");
}

Json Platforms::SignIn(const std::string& platform, const std::string& name)
{
    if (name.empty())
        throw Refusal(400, "Who is it?");
    const std::string proof = Secrets::Random();
    const std::string player = Secrets::HashOf(platform + "/" + name).substr(0, IdLength);
    database.Run("DELETE FROM proofs WHERE until < ?", { Clock::UtcNow() });
    database.Run("INSERT INTO proofs VALUES (?, ?, ?, ?)",
        { Secrets::HashOf(proof), platform, player, Clock::UtcNow() + ProofHolds });
    return { { "id", player }, { "name", name }, { "proof", proof } };
}

std::string Platforms::PlayerOf(const std::string& platform, const std::string& proof) const
{
    const auto found
        = database.Run("SELECT player FROM proofs WHERE hash = ? AND platform = ? AND until >= ?",
            { Secrets::HashOf(proof), platform, Clock::UtcNow() });
    return found.empty() ? "" : found.front().front();
}
