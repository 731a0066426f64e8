#pragma once

#include "framework/SingleInstance.h"

// The merge race against other players.
class MergeRaceManager : public SingleInstance<MergeRaceManager> {
public:
    MergeRaceManager()
        : SingleInstance(RefuseSecond { "重复的单例：MergeRaceManager" })
    {
    }

    bool isActive = false; // the player takes part

    void Update() { } // every frame
    void DetectActive() { }
    void SaveUserData() { }
    void AddPlayerScore(int points) { }
    // Leaves the race.
    void ClearData() { }
};
