#pragma once

#include "engine/core/Action.h"
#include "engine/core/Json.h"

#include <memory>
#include <string>
#include <vector>

class FlowManager;
class IFtueBehaviour;
class IFtueTrigger;

// A lesson: when it may begin, and its steps one after the other.
class Ftue {
public:
    // From the data. Throws for a kind of trigger or step that there is none of.
    explicit Ftue(const Json& data);
    ~Ftue();

    int Id() const { return id; }
    bool SaveFtue() const { return saveFtue; } // also for players who came by an upgrade

    // All triggers hold, and what it first wants the player to do on the board can be done.
    bool Validate() const;
    void Start(FlowManager& flows, Action onComplete);
    void Update(); // every frame
    bool IsRunning() const { return isStarted; }
    // The running step, or null.
    IFtueBehaviour* GetCurrentBehaviour() const { return behaviour; }

private:
    bool IsPossible() const;
    void Run(IFtueBehaviour& step, FlowManager& flows);
    void Complete(const Action& onComplete);

    int id = -1;
    bool saveFtue = false;
    std::vector<std::unique_ptr<IFtueTrigger>> triggers;
    std::vector<std::unique_ptr<IFtueBehaviour>> behaviours; // null for a separator

    IFtueBehaviour* behaviour = nullptr;
    std::vector<IFtueBehaviour*> completeBehaviours; // of this run
    bool isStarted = false;
};
