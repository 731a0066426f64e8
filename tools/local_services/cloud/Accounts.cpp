#include "local_services/cloud/Accounts.h"

#include "engine/core/ParseJson.h"
#include "local_services/cloud/Refusal.h"
#include "local_services/cloud/Secrets.h"

namespace {
constexpr std::size_t ShortestPassword = 8;
constexpr int FirstNumber = 100'000; // numbers are to be read out

// What the player can't say of himself, or what is kept elsewhere.
constexpr const char* Reserved[] = { "_id", "numid", "loginName", "password", "platform" };
// What strangers may know.
constexpr const char* Public[] = { "_id", "numid", "DisplayName", "HeadUrl" };

std::string FieldsText(Json fields)
{
    for (const char* name : Reserved)
        fields.erase(name);
    return fields.dump();
}
}

Accounts::Accounts(Database& in)
    : platforms(in)
    , database(in)
{
    database.Run(
        "CREATE TABLE IF NOT EXISTS users (number INTEGER PRIMARY KEY AUTOINCREMENT, id TEXT UNIQUE, "
        "name TEXT, platform TEXT, password TEXT, fields TEXT, UNIQUE (name, platform))");
    database.Run("CREATE TABLE IF NOT EXISTS tokens (hash TEXT PRIMARY KEY, user TEXT)");
}

Json Accounts::Register(const Json& account)
{
    const std::string name = account.at("loginName"), password = account.at("password");
    const std::string platform = account.value("platform", "");
    if (name.empty() || password.size() < ShortestPassword)
        throw Refusal(400, "An account needs a name and a password of eight characters");
    if (!platform.empty() && platforms.PlayerOf(platform, password) != name)
        throw Refusal(401, "The platform does not know this player");
    const std::string id = Secrets::NewId();
    const auto made = database.Run(
        "INSERT INTO users (id, name, platform, password, fields) VALUES (?, ?, ?, ?, ?) "
        "ON CONFLICT DO NOTHING RETURNING id",
        { id, name, platform, platform.empty() ? Secrets::PasswordHash(password) : "", FieldsText(account) });
    if (made.empty())
        throw Refusal(409, "The account exists");
    return { { "userID", id } };
}

Json Accounts::Login(const Json& credentials)
{
    const std::string name = credentials.at("username"), password = credentials.at("password");
    const std::string platform = credentials.value("platform", "");
    const auto found
        = database.Run("SELECT id, password FROM users WHERE name = ? AND platform = ?", { name, platform });
    const bool isRight = !found.empty()
        && (platform.empty() ? Secrets::Fits(password, found[0][1])
                             : platforms.PlayerOf(platform, password) == name);
    if (!isRight)
        throw Refusal(401, "Wrong name or password");
    const std::string token = Secrets::Random();
    database.Run("INSERT INTO tokens VALUES (?, ?)", { Secrets::HashOf(token), found[0][0] });
    return { { "id", found[0][0] }, { "access_token", token } };
}

std::string Accounts::WhoIs(const std::string& token) const
{
    const auto found = database.Run("SELECT user FROM tokens WHERE hash = ?", { Secrets::HashOf(token) });
    if (found.empty())
        throw Refusal(401, "Log in first");
    return found[0][0];
}

std::string Accounts::NameOf(const std::string& id) const
{
    return database.Run("SELECT name FROM users WHERE id = ?", { id }).at(0).at(0);
}

std::string Accounts::LetterNameOf(const std::string& id) const
{
    const auto found = database.Run("SELECT name FROM users AS own WHERE id = ? AND (platform != '' OR NOT "
                                    "EXISTS (SELECT 1 FROM users WHERE name = own.name AND platform != ''))",
        { id });
    return found.empty() ? "" : found[0][0];
}

Json Accounts::Read(const std::string& id, const std::string& asker) const
{
    const auto found = database.Run("SELECT fields, number, name FROM users WHERE id = ?", { id });
    if (found.empty())
        throw Refusal(404, "There is no such account");
    Json all = ParseJson(found[0][0]);
    all["_id"] = id;
    all["numid"] = FirstNumber + std::stoi(found[0][1]);
    all["loginName"] = found[0][2];
    if (id == asker)
        return all;
    Json some = Json::object();
    for (const char* name : Public)
        if (all.contains(name))
            some[name] = all[name];
    return some;
}

std::string Accounts::WithNumber(const std::string& number) const
{
    const auto found = database.Run("SELECT id FROM users WHERE number + ? = CAST(? AS INTEGER)",
        { std::int64_t { FirstNumber }, number });
    if (found.empty())
        throw Refusal(404, "There is no such account");
    return found[0][0];
}

void Accounts::Change(const std::string& id, const Json& changes)
{
    const auto found = database.Run("SELECT fields FROM users WHERE id = ?", { id });
    Json fields = ParseJson(found.at(0).at(0));
    fields.update(changes);
    database.Run("UPDATE users SET fields = ? WHERE id = ?", { FieldsText(fields), id });
}

void Accounts::Delete(const std::string& id)
{
    database.Run("DELETE FROM tokens WHERE user = ?", { id });
    database.Run("DELETE FROM users WHERE id = ?", { id });
}
