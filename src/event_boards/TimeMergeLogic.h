#pragma once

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
};
