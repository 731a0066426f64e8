#pragma once

#include "local_services/cloud/Buckets.h"

// What a race may be. Seats and total score are those of the game's settings.
struct RaceRules {
    int seats = 5;
    int totalScore = 25;
    // A score that rises faster than anybody can serve is refused. Some orders can be prepared beforehand.
    int pointsAtOnce = 10;
    int pointsPerMinute = 20;
};

// The tables of players who race against each other. Everybody reads rooms and racers, but only the server
// gives seats: that is one step, so no room gets too many players and no player gets two seats.
class Races {
public:
    explicit Races(Buckets& in);

    static bool Keeps(const std::string& table);

    // A seat in a room that waits for players, or in a new one. Who has a seat keeps it, because the answer
    // may have been lost, unless it is in the room that he "leaves". Others see "name" and "head".
    Json Join(const Json& wish, const Asker& asker);
    // What players may change: their own entry, in which the score only rises; that they leave; and that a
    // room in which they are starts without waiting for more.
    Json Change(const std::string& table, const std::string& id, const Json& changes, const Asker& asker);
    // Others find his seat empty.
    void Leave(const Asker& asker);

    RaceRules rules;

private:
    std::string RoomOf(const Asker& asker) const; // "" for none
    std::string FreeRoom(const Asker& asker);
    void Seat(const std::string& room, const Json& wish, const Asker& asker);
    void Finish(const std::string& room, const Asker& asker);
    Json ChangeRacer(const std::string& id, Json changes, const Asker& asker);
    void CheckScore(const Json& racer, const Json& score) const;

    Buckets& buckets;
};
