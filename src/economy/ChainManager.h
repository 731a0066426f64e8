#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

// The life of item chains by the older rule: one chain retires at a time and hands over to the next.
class ChainManager : public SingleInstance<ChainManager> {
public:
    ChainManager()
        : SingleInstance(KeepFirst {})
    {
    }

    bool waittingPopDisuseChain = false; // a retired chain is still to be shown

    // A producer reached a level: true when that ends its chain's retirement.
    bool EndDisuseChain(int group, int level) { return false; }
    // Shows the chain just retired.
    void OnEndDisuseChain() { waittingPopDisuseChain = false; }
    void OnLevelUp() { }
    void CheckDisuse(bool levelUp) { } // retires a chain whose time is over
    void OnUpdate() { } // every frame

    // Whether an order wants anything of a retired chain; `Real`: of one whose place in the store is open.
    bool IsDisuseTask(const MergeTask::TaskItem& order) const { return false; }
    bool IsRealDisuseTask(const MergeTask::TaskItem& order) const { return false; }

    std::vector<int> GetCurrentChains() const { return {}; }
    int GetCurrentState() const { return 0; } // 0 while no chain is retiring
    int GetCurrentDisuseGroup() const { return -1; }
    int GetFinishLevel() const { return 0; } // player level that ends the retirement
    int GetNeedCount(int group) const { return 0; } // level-0 items for the group's top level
    float GetDifficultScore(int group) const { return 1; }
};
