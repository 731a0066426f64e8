#pragma once

#include "board/MergeReward.h"
#include "framework/SingleInstance.h"

// The batch through which every grant passes: it credits each at once and keeps it to be shown together.
class GameRewardManager : public SingleInstance<GameRewardManager> {
public:
    GameRewardManager()
        : SingleInstance(KeepFirst {})
    {
    }

    GameRewardManager& Append(const MergeReward& reward, const std::string& source);
    // The gift box that the batch is shown as; below 1 changes nothing.
    GameRewardManager& BoxId(int id) { return *this; }
    // Ends the batch without showing it.
    void Finished() { }
};
