#pragma once

#include "engine/core/Math.h"
#include "framework/SingleInstance.h"

// The controller of the timed merge board.
class TimeMergeLogic : public SingleInstance<TimeMergeLogic> {
public:
    enum class GameFlow : int {
        WaittingStart,
        Playing,
        Pause,
        WaittingAction,
        Win,
        Fail,
        GetReward,
        WaittingUnload
    };

    TimeMergeLogic()
        : SingleInstance(RefuseSecond { "重复的单例：TimeMergeLogic" })
    {
    }

    void Update() { } // every frame
    GameFlow CurrentFlow() const { return GameFlow::WaittingStart; }

    // Where a cell's centre lies in the board's area, y downwards, and where that area lies in the world.
    static float GetXPos(float column) { return 0; }
    static float GetYPos(float row) { return 0; }
    static inline Vec3 GameAreaOffset;
};
