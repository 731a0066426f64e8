#pragma once

#include "board/MergeTask.h"

#include <string_view>
#include <vector>

// The life of item chains. A chain is a producer with the groups of items that it makes; it opens, is played
// and retires. There are two rules for that life, each with a manager of its own, and ChainSettingData says
// which one holds.
class ItemChains {
public:
    virtual ~ItemChains() = default;

    // The manager whose rule holds; null before the home is first entered.
    static ItemChains* InForce();
    // How much more an item of the group counts than its table says; 1 where the tables know that themselves.
    static float PriceFactor(int group);

    bool waittingPopDisuseChain = false; // a chain has retired, and the player has not been told

    virtual void LoadData() = 0;
    void OnUpdate() { SaveUserData(); } // every frame
    void SaveUserData(); // what has changed since
    void ReloadOnSyncToClient() { LoadData(); } // the save was replaced

    virtual std::vector<int> GetCurrentChains() const = 0; // producer groups in play
    virtual int GetLastestGroup() const = 0; // the newest of them; -1 for none
    // The newest chain's next order, each one once; null when it has no more.
    virtual const MergeTask::TaskItem* GetLaterTaskItem() = 0;
    virtual bool IsDisusedItem(int group) const = 0; // of a retired chain
    // How hard the chain is to play now; prices and rewards go by it.
    virtual float GetDifficultScore(int group) const = 0;
    float GetAverangeDifficult() const; // over the current chains
    // The producer group of the chain that makes the group; -1 for none.
    int GetContainerId(int group) const;

protected:
    void SaveData() { waittingSave = true; } // with the frame
    virtual void WriteData() const = 0;

    // A chain's later orders, one after the other.
    const MergeTask::TaskItem* NextLaterTask(int containerGroup, int& index);
    static bool IsCovered(int containerGroup, int group); // by the chain
    static bool IsAtTopLevel(int containerGroup); // the player has merged it so far
    static void TrackStart(int containerGroup, const std::string& state);
    static void TrackFinish(int containerGroup);

private:
    bool waittingSave = false;
};
