#include "local_services/cloud/Buckets.h"

#include "engine/core/ParseJson.h"
#include "local_services/cloud/Clause.h"
#include "local_services/cloud/Refusal.h"
#include "local_services/cloud/Secrets.h"

#include <map>
#include <set>

namespace {
// Tables that only the game's makers write.
const std::set<std::string> Provided { "GameInfoBucket", "FileServerBucket", "GameMailTable",
    "LocalizationMailTable" };
// Tables of players who meet.
const std::set<std::string> ReadByAll { "RaceRoomTable", "RacePlayerTable", "HeadBucket" };
// Tables that only grow, in which the member that names a record is there once, whoever sends it.
const std::map<std::string, const char*> OnceForAll { { "PaidOrderTable", "transaction" } };

// Tables whose records are kept for a while when they are overwritten.
const std::set<std::string> Kept { "UserBigSave", "SavedFiles" };
constexpr std::int64_t KeptMilliseconds = 7 * 24 * 3600 * 1000;

constexpr const char* ToEverybody = "0"; // the address of letters that all get

constexpr const char* OfServer[]
    = { "_id", "_owner", "_created", "_modified", "_version", "_createTime", "safetySave" };

Json WithoutServerFields(Json fields)
{
    for (const char* name : OfServer)
        fields.erase(name);
    return fields;
}

// The client keeps some numbers as texts.
bool IsSameTime(const Json& a, const Json& b)
{
    const auto text
        = [](const Json& time) { return time.is_string() ? time.get<std::string>() : time.dump(); };
    return text(a) == text(b);
}

const std::string Select
    = "SELECT fields, id, owner, created, modified, version FROM objects WHERE bucket = ? ";

Json ToRecord(const Database::Row& row)
{
    Json record = ParseJson(row[0]);
    record.update({ { "_id", row[1] }, { "_owner", row[2] }, { "_created", std::stoll(row[3]) },
        { "_modified", std::stoll(row[4]) }, { "_version", std::stoll(row[5]) } });
    return record;
}
}

Buckets::Buckets(Database& in)
    : database(in)
{
    database.Run("CREATE TABLE IF NOT EXISTS objects (bucket TEXT, id TEXT, owner TEXT, created INTEGER, "
                 "modified INTEGER, version INTEGER, fields TEXT, body BLOB, PRIMARY KEY (bucket, id))");
    database.Run("CREATE INDEX IF NOT EXISTS owners ON objects (owner, bucket)");
    database.Run("CREATE TABLE IF NOT EXISTS overwritten (bucket TEXT, id TEXT, owner TEXT, time INTEGER, "
                 "fields TEXT)");
    database.Run("CREATE TABLE IF NOT EXISTS published (name TEXT PRIMARY KEY, bucket TEXT, id TEXT, until "
                 "INTEGER)");
}

std::int64_t Buckets::Milliseconds()
{
    static const Ticks UnixStart = DateTime { .year = 1970 }.ToTicks();
    return (Clock::UtcNow() - UnixStart) / (TicksPerSecond / 1000);
}

// --- Who may ---

bool Buckets::MayRead(const std::string& table, const Json& record, const Asker& asker) const
{
    if (table == "GameMailTable")
        return record["Account"] == ToEverybody || record["Account"] == asker.name;
    if (table == "LocalizationMailTable") {
        const std::optional<Json> mail = Find("GameMailTable", record.value("MailID", ""));
        return mail && MayRead("GameMailTable", *mail, asker);
    }
    return record["_owner"] == asker.id || Provided.contains(table) || ReadByAll.contains(table);
}

std::optional<Json> Buckets::Find(const std::string& table, const std::string& id) const
{
    const auto found = database.Run(Select + "AND id = ?", { table, id });
    return found.empty() ? std::nullopt : std::optional(ToRecord(found[0]));
}

Json Buckets::Read(const std::string& table, const std::string& id, const Asker& asker) const
{
    const std::optional<Json> record = Find(table, id);
    if (!record)
        throw Refusal(404, "There is no such record");
    if (!MayRead(table, *record, asker))
        throw Refusal(403, "It belongs to somebody else");
    return *record;
}

Json Buckets::ReadToChange(const std::string& table, const std::string& id, const Asker& asker) const
{
    Json record = Read(table, id, asker);
    if (OnceForAll.contains(table))
        throw Refusal(403, "It stays as it is");
    if (record["_owner"] != asker.id)
        throw Refusal(403, "It belongs to somebody else");
    return record;
}

// --- Records ---

Json Buckets::Create(const std::string& table, Json fields, const Asker& asker)
{
    if (Provided.contains(table))
        throw Refusal(403, "Only the game's makers write here");
    const bool isOnePerUser = fields.erase("coverid") > 0;
    const auto named = OnceForAll.find(table);
    const std::string id = named != OnceForAll.end() ? fields.at(named->second).get<std::string>()
        : isOnePerUser                               ? asker.id
                                                     : Secrets::NewId();
    const std::int64_t now = Milliseconds();
    const auto made
        = database.Run("INSERT INTO objects VALUES (?, ?, ?, ?, ?, 1, ?, '') ON CONFLICT DO NOTHING "
                       "RETURNING id",
            { table, id, asker.id, now, now, WithoutServerFields(std::move(fields)).dump() });
    if (made.empty())
        throw Refusal(409, "There is one already");
    return { { "objectID", id }, { "createdAt", now }, { "modifiedAt", now } };
}

Json Buckets::Change(
    const std::string& table, const std::string& id, Json changes, const Asker& asker, Time time)
{
    Json record = ReadToChange(table, id, asker);
    if (changes.contains("_modified") && !IsSameTime(changes["_modified"], record["_modified"]))
        throw Refusal(409, "Somebody has changed it");
    const std::int64_t last = record["_modified"];
    const std::int64_t modified = time == Time::Stays ? last : std::max(Milliseconds(), last + 1);
    if (Kept.contains(table)) {
        database.Run("DELETE FROM overwritten WHERE time < ?", { modified - KeptMilliseconds });
        database.Run("INSERT INTO overwritten SELECT bucket, id, owner, ?, fields FROM objects "
                     "WHERE bucket = ? AND id = ?",
            { modified, table, id });
    }
    record.update(WithoutServerFields(std::move(changes)));
    database.Run(
        "UPDATE objects SET fields = ?, modified = ?, version = version + 1 WHERE bucket = ? AND id = ?",
        { WithoutServerFields(record).dump(), modified, table, id });
    return { { "_modified", modified }, { "modifiedAt", modified } };
}

void Buckets::Delete(const std::string& table, const std::string& id, const Asker& asker)
{
    ReadToChange(table, id, asker);
    database.Run("DELETE FROM objects WHERE bucket = ? AND id = ?", { table, id });
}

void Buckets::DeleteAll(const std::string& table, const Asker& asker)
{
    if (OnceForAll.contains(table))
        throw Refusal(403, "It stays as it is");
    database.Run("DELETE FROM objects WHERE bucket = ? AND owner = ?", { table, asker.id });
}

void Buckets::DeleteFriend(const std::string& userId, const Asker& asker)
{
    database.Run(
        "DELETE FROM objects WHERE bucket = 'GameUserShareData' AND owner = ? AND json_extract(fields, "
        "'$.DataType') = 7 AND json_extract(fields, '$.Value1') = ?",
        { asker.id, userId });
}

void Buckets::DeleteAllOf(const Asker& user)
{
    database.Run("DELETE FROM objects WHERE owner = ?", { user.id });
    database.Run("DELETE FROM overwritten WHERE owner = ?", { user.id });
    if (user.name != ToEverybody)
        database.Run("DELETE FROM objects WHERE bucket = 'GameMailTable' AND json_extract(fields, "
                     "'$.Account') = ?",
            { user.name });
}

void Buckets::Put(const std::string& table, const std::string& id, const Json& fields, const Asker& owner)
{
    const std::int64_t now = Milliseconds();
    database.Run("INSERT OR REPLACE INTO objects VALUES (?, ?, ?, ?, ?, 1, ?, '')",
        { table, id, owner.id, now, now, fields.dump() });
}

void Buckets::Provide(
    const std::string& table, const std::string& id, const Json& fields, const std::string& body)
{
    const std::int64_t now = Milliseconds();
    database.Run("INSERT OR REPLACE INTO objects VALUES (?, ?, '', ?, ?, 1, ?, ?)",
        { table, id, now, now, fields.dump(), body });
}

// --- Queries ---

std::vector<Json> Buckets::Sorted(const std::string& table, const Json& bucketQuery, const Asker& asker) const
{
    const bool hasOthers = Provided.contains(table) || ReadByAll.contains(table);
    const auto rows = database.Run(Select + "AND (? OR owner = ?) ORDER BY created, rowid",
        { table, std::int64_t { hasOthers }, asker.id });
    std::vector<Json> found;
    for (const Database::Row& row : rows)
        if (Json record = ToRecord(row);
            MayRead(table, record, asker) && Matches(bucketQuery.at("clause"), record))
            found.push_back(std::move(record));

    if (const std::string key = bucketQuery.value("orderBy", ""); !key.empty()) {
        const bool isDescending = bucketQuery.value("descending", false);
        std::ranges::stable_sort(found, [&](const Json& a, const Json& b) {
            const Json first = a.value(key, Json()), second = b.value(key, Json());
            return isDescending ? second < first : first < second;
        });
    }
    return found;
}

Json Buckets::Query(const std::string& table, const Json& query, const Asker& asker) const
{
    const Json& bucketQuery = query.at("bucketQuery");
    std::vector<Json> found = Sorted(table, bucketQuery, asker);
    if (bucketQuery.contains("aggregations"))
        return { { "aggregations", { { "count_field", found.size() } } } };
    const std::size_t limit = query.value("bestEffortLimit", found.size());
    found.resize(std::min(found.size(), limit));
    return { { "results", found } };
}

// --- Bodies ---

std::string Buckets::Body(const std::string& table, const std::string& id, const Asker& asker) const
{
    Read(table, id, asker);
    const std::string body
        = database.Run("SELECT body FROM objects WHERE bucket = ? AND id = ?", { table, id }).at(0).at(0);
    if (body.empty())
        throw Refusal(404, "It has no body");
    return body;
}

void Buckets::SetBody(
    const std::string& table, const std::string& id, const std::string& body, const Asker& asker)
{
    ReadToChange(table, id, asker);
    database.Run("UPDATE objects SET body = ? WHERE bucket = ? AND id = ?", { body, table, id });
}

std::string Buckets::Publish(const std::string& table, const std::string& id, Ticks until, const Asker& asker)
{
    ReadToChange(table, id, asker);
    const std::string name = Secrets::Random();
    database.Run("INSERT INTO published VALUES (?, ?, ?, ?)", { name, table, id, until });
    return name;
}

std::string Buckets::PublishedBody(const std::string& name) const
{
    const auto found
        = database.Run("SELECT body FROM published JOIN objects USING (bucket, id) WHERE name = ? AND "
                       "until > ?",
            { name, Clock::LocalNow() });
    if (found.empty())
        throw Refusal(404, "There is nothing");
    return found[0][0];
}
