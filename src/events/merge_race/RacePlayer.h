#pragma once

#include "cloud/client/CloudObject.h"
#include "events/merge_race/RaceRobot.h"

// Somebody on the track: a player with his entry on the server, or a robot that only this device knows.
// Copies are the same one.
class RacePlayer {
public:
    static constexpr int Portraits = 44; // pictures to choose from: "portrait1" and so on

    explicit RacePlayer(CloudObject ofServer = {})
        : entry(std::move(ofServer))
    {
    }
    explicit RacePlayer(std::shared_ptr<RaceRobot> driver)
        : robot(std::move(driver))
    {
    }

    std::string UserId() const { return entry.Get<std::string>("userId"); } // "" for a robot
    std::string RoomId() const { return entry.Get<std::string>("roomId"); }
    std::string Name() const { return robot ? robot->name : entry.Get<std::string>("name"); }
    std::string Head() const; // a picture's name, whatever others have sent
    int Score() const { return robot ? robot->score : entry.Get<int>("score"); }
    // On this device's clock, in UTC.
    Ticks JoinTime() const { return robot ? robot->createTicks : OnThisClock(entry.CreateTime()); }
    Ticks ScoreTime() const { return robot ? robot->modifyTicks : OnThisClock(entry.ModifyTime()); }

    CloudObject entry;
    std::shared_ptr<RaceRobot> robot; // null for a player

private:
    static Ticks OnThisClock(Ticks ofServer);
};
