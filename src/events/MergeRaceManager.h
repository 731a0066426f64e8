#pragma once

#include "framework/SingleInstance.h"

#include <string>

// The merge race against other players.
class MergeRaceManager : public SingleInstance<MergeRaceManager> {
public:
    MergeRaceManager()
        : SingleInstance(RefuseSecond { "重复的单例：MergeRaceManager" })
    {
    }

    bool isActive = false; // the player takes part

    bool IsRacingState() const { return false; } // points count now
    bool InLevel() const { return false; } // the player's level is high enough
    std::string GetNextOpenDayOfWeek() const { return "Monday"; } // its name in English

    void Update() { } // every frame
    void DetectActive() { }
    void SaveUserData() { }
    void AddPlayerScore(int points) { }
    // Leaves the race.
    void ClearData() { }

    bool IsJoiningState() const { return false; } // the player may take part
    bool IsProcessing() const { return false; } // over, and being settled
    int GetPlayerRank(int player) const { return 0; } // from 1; the player himself is 0
    std::string GetCountdownStr() const { return {}; }
};
