#pragma once

#include "events/SubGameManager.h"
#include "framework/SingleInstance.h"

// The controller of a sub game's board.
class SubGameLogic : public SingleInstance<SubGameLogic> {
public:
    SubGameLogic()
        : SingleInstance(RefuseSecond { "重复的单例：SubGameLogic" })
    {
    }

    void Update() { } // every frame
    void SaveUserData() { }
    bool IsPlaying() const { return false; }
    SubGameManager::SubGame CurrentSubGame() const { return SubGameManager::SubGame::JewelMiner; }
};
