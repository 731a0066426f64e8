#pragma once

#include "engine/core/Math.h"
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
    // What its tasks want, and what they can be finished with.
    bool CanCollect(int mergeId) const { return false; }
    bool CanFinishTask(int mergeId) const { return false; }

    // Where a cell's centre lies in the board's area, y downwards, and where that area lies in the world.
    static float GetXPos(float column) { return 0; }
    static float GetYPos(float row) { return 0; }
    static inline Vec3 GameAreaOffset;
};
