#include "local_services/cloud/Races.h"

#include "engine/core/Contains.h"
#include "local_services/cloud/Refusal.h"

namespace {
constexpr const char *Users = "RaceUserTable", *Rooms = "RaceRoomTable", *Racers = "RacePlayerTable";
const Asker Server; // to whom the rooms belong

constexpr std::int64_t Minute = 60'000;
// Later its players have begun without the others, who would start far behind.
constexpr std::int64_t RoomWaits = 3 * Minute;
constexpr std::size_t LongestText = 100;

std::string RacerId(const std::string& room, const Asker& asker)
{
    return room + "-" + asker.id;
}

void CheckMembers(const Json& changes, std::initializer_list<std::string_view> allowed)
{
    for (const auto& [name, value] : changes.items())
        if (!Contains(allowed, name))
            throw Refusal(403, "Only the server changes " + name);
}

std::string ShortText(const Json& from, const char* name)
{
    const std::string text = from.value(name, "");
    if (text.size() > LongestText)
        throw Refusal(400, std::string(name) + " is too long");
    return text;
}
}

Races::Races(Buckets& in)
    : buckets(in)
{
}

bool Races::Keeps(const std::string& table)
{
    return table == Users || table == Rooms || table == Racers;
}

// --- Seats ---

std::string Races::RoomOf(const Asker& asker) const
{
    const std::optional<Json> user = buckets.Find(Users, asker.id);
    const std::string room = user ? user->at("roomId").get<std::string>() : "";
    return buckets.Find(Racers, RacerId(room, asker)) ? room : "";
}

// One in which he has not raced before.
std::string Races::FreeRoom(const Asker& asker)
{
    const Json isFree = { { "type", "and" },
        { "clauses",
            { { { "type", "eq" }, { "field", "state" }, { "value", 0 } },
                { { "type", "range" }, { "field", "_created" },
                    { "lowerLimit", Buckets::Milliseconds() - RoomWaits } } } } };
    const Json query { { "bucketQuery", { { "clause", isFree } } } };
    const Json found = buckets.Query(Rooms, query, Server);
    for (const Json& room : found.at("results"))
        if (const std::string id = room.at("_id"); !buckets.Find(Racers, RacerId(id, asker)))
            return id;
    return buckets.Create(Rooms, { { "count", 0 }, { "state", 0 } }, Server).at("objectID");
}

void Races::Seat(const std::string& room, const Json& wish, const Asker& asker)
{
    buckets.Put(Racers, RacerId(room, asker),
        { { "userId", asker.id }, { "roomId", room }, { "score", 0 }, { "name", ShortText(wish, "name") },
            { "head", ShortText(wish, "head") } },
        asker);
    const int count = buckets.Find(Rooms, room)->at("count").get<int>() + 1;
    buckets.Change(Rooms, room, { { "count", count }, { "state", count >= rules.seats ? 1 : 0 } }, Server);
    buckets.Put(Users, asker.id, { { "userId", asker.id }, { "roomId", room } }, asker);
}

Json Races::Join(const Json& wish, const Asker& asker)
{
    std::string room = RoomOf(asker);
    if (room.empty() || room == wish.value("leaves", "")) {
        Finish(room, asker);
        room = FreeRoom(asker);
        Seat(room, wish, asker);
    }
    return { { "user", *buckets.Find(Users, asker.id) }, { "room", *buckets.Find(Rooms, room) },
        { "player", *buckets.Find(Racers, RacerId(room, asker)) } };
}

void Races::Finish(const std::string& room, const Asker& asker)
{
    if (buckets.Find(Racers, RacerId(room, asker)))
        ChangeRacer(RacerId(room, asker), { { "finish", true } }, asker);
}

void Races::Leave(const Asker& asker)
{
    const std::string room = RoomOf(asker);
    if (room.empty())
        return;
    buckets.Delete(Racers, RacerId(room, asker), asker);
    const int count = buckets.Find(Rooms, room)->at("count");
    buckets.Change(Rooms, room, { { "count", count - 1 } }, Server);
    buckets.Change(Users, asker.id, { { "roomId", "" } }, asker);
}

// --- What players change ---

Json Races::Change(const std::string& table, const std::string& id, const Json& changes, const Asker& asker)
{
    if (table == Racers)
        return ChangeRacer(id, changes, asker);
    if (table == Rooms) {
        CheckMembers(changes, { "state" });
        if (!buckets.Find(Racers, RacerId(id, asker)) || changes.at("state") != 1)
            throw Refusal(403, "Only who is in a room can start it");
        return buckets.Change(Rooms, id, changes, Server);
    }
    CheckMembers(changes, { "roomId" });
    if (id != asker.id || changes.at("roomId") != "")
        throw Refusal(403, "Players only leave by themselves");
    // Another phone of his can be done with an earlier race, and not know of the one that he is in.
    const std::optional<Json> racer = buckets.Find(Racers, RacerId(RoomOf(asker), asker));
    const bool isRacing = racer && !racer->contains("finish");
    return buckets.Change(Users, id, isRacing ? Json::object() : changes, asker);
}

void Races::CheckScore(const Json& racer, const Json& score) const
{
    const std::int64_t raced = Buckets::Milliseconds() - racer.at("_created").get<std::int64_t>();
    const std::int64_t reachable = rules.pointsAtOnce + raced * rules.pointsPerMinute / Minute;
    const auto most = static_cast<double>(std::min<std::int64_t>(rules.totalScore, reachable));
    if (!score.is_number_integer() || score.get<double>() > most) // as an integer, 2^63 would be negative
        throw Refusal(403, "Nobody can have this score");
}

// At equal scores the earlier change is ahead, so the time of the last one is that of the last points.
Json Races::ChangeRacer(const std::string& id, Json changes, const Asker& asker)
{
    CheckMembers(changes, { "name", "head", "score", "finish" });
    const Json racer = buckets.Read(Racers, id, asker);
    for (const char* text : { "name", "head" })
        if (changes.contains(text))
            changes[text] = ShortText(changes, text);
    if (changes.contains("finish"))
        changes["finish"] = true;
    if (changes.contains("score")) {
        CheckScore(racer, changes["score"]);
        // Another phone of the same player may know of less. What is over is over.
        if (changes["score"] < racer["score"] || racer.contains("finish"))
            changes["score"] = racer["score"];
    }
    const bool hasScored = changes.value("score", racer["score"]) != racer["score"];
    changes.update(
        buckets.Change(Racers, id, changes, asker, hasScored ? Buckets::Time::Now : Buckets::Time::Stays));
    return changes;
}
