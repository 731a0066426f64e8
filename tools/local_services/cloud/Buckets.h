#pragma once

#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "local_services/cloud/Database.h"

// Who asks, and by which name letters are addressed to him.
struct Asker {
    std::string id, name;
};

// Tables of JSON records, each with a body if need be. A record belongs to who created it; who else may read
// or change it depends on the table.
class Buckets {
public:
    explicit Buckets(Database& in);

    // A table is named after the bucket; one that belongs to a user is "<user>/<bucket>".
    Json Create(const std::string& table, Json fields, const Asker& asker);
    // When the changes name the time "_modified" at which the record was read, it must not have changed
    // since.
    enum class Time { Now, Stays }; // the record's time of change
    Json Change(const std::string& table, const std::string& id, Json changes, const Asker& asker,
        Time time = Time::Now);
    Json Read(const std::string& table, const std::string& id, const Asker& asker) const;
    void Delete(const std::string& table, const std::string& id, const Asker& asker);
    void DeleteAll(const std::string& table, const Asker& asker); // of his
    Json Query(const std::string& table, const Json& query, const Asker& asker) const;
    void DeleteFriend(const std::string& userId, const Asker& asker); // among his own

    std::string Body(const std::string& table, const std::string& id, const Asker& asker) const;
    void SetBody(
        const std::string& table, const std::string& id, const std::string& body, const Asker& asker);
    // The name under which everybody can read the body until then.
    std::string Publish(const std::string& table, const std::string& id, Ticks until, const Asker& asker);
    std::string PublishedBody(const std::string& name) const;

    void DeleteAllOf(const Asker& user); // letters to him, too

    // --- For the server itself, which may do everything ---
    std::optional<Json> Find(const std::string& table, const std::string& id) const;
    // A new record in place of the one that may have this id.
    void Put(const std::string& table, const std::string& id, const Json& fields, const Asker& owner);
    static std::int64_t Milliseconds(); // now, as records tell times
    // Puts a record into a table that players only read.
    void Provide(
        const std::string& table, const std::string& id, const Json& fields, const std::string& body);

private:
    Json ReadToChange(const std::string& table, const std::string& id, const Asker& asker) const;
    bool MayRead(const std::string& table, const Json& record, const Asker& asker) const;
    std::vector<Json> Sorted(const std::string& table, const Json& bucketQuery, const Asker& asker) const;

    Database& database;
};
