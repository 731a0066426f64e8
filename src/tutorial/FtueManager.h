#pragma once

#include "engine/core/Action.h"
#include "framework/FlowManager.h"
#include "framework/SingleInstance.h"
#include "framework/TypeName.h"
#include "tutorial/Ftue.h"
#include "tutorial/IFtueBehaviour.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// The tutorial: short lessons, each begun when its moment has come and at most once by a player. While one
// runs, the player can do only what its step waits for, and nothing is saved: a game that is ended meanwhile
// goes on from before the lesson.
class FtueManager : public SingleInstance<FtueManager> {
public:
    FtueManager();
    ~FtueManager();

    void LoadData();
    void ReloadOnSyncToClient(); // a save from the cloud has taken the place of this one

    void TryCharge(); // chooses the next lesson
    void TryStart(); // begins it
    void Update(); // every frame

    static bool IsRunning();
    static bool HasCharge(); // a lesson has been chosen, but has not begun
    // The running step, or the empty one.
    static IFtueBehaviour& GetCurrentBehaviour();
    bool IsFinishedFTUE(int id) const; // or begun

    // Of all windows and the home screen.
    static void LockClicks(bool isLocked);

    // What a step leaves for later ones of the same lesson, by its type.
    template <class Step> void SetFtueDynamicParameter(Step& step) { parameters[TypeName<Step>()] = &step; }
    template <class Step> Step* GetFtueDynamicParameter() const
    {
        const auto found = parameters.find(TypeName<Step>());
        return found == parameters.end() ? nullptr : static_cast<Step*>(found->second);
    }

    Event<> OnFtueStart, OnFtueComplete;

private:
    void OnTap(const Touch& gesture);
    bool IsOffered(const Ftue& lesson) const;
    void Complete();

    FlowManager flowManager { "FTUE_FlowManager" };
    std::vector<std::unique_ptr<Ftue>> lessons;
    std::vector<int> finishedIds;
    Ftue* currentFtue = nullptr;
    std::map<std::string, IFtueBehaviour*> parameters;
};
