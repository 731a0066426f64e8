#pragma once

#include "engine/core/Action.h"

#include <deque>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Plays scripted sequences, one step after another across frames:
//     flows.Begin("LevelUp");
//     flows.Charge("FlyStars").Then([] { FlyStars(flows.EndOfStep()); });
//     flows.Charge("ShowWindow").If([] { return HasReward(); }).Then(…);
//     flows.End();
// A step (a flow) is finished once what it started calls EndOfStep's answer, or GoToNextFlow. One whose action throws
// is over.
class FlowManager {
public:
    enum class FlowContextState { None, Start, Playing, Complete, Interrupt };
    enum class FlowState {
        None,
        Start, // its action has yet to run
        Playing,
        Complete,
        Interrupt
    };
    enum class ContextPriority {
        Normal, // waits for those before it
        High, // takes over at once
    };
    using Predicate = std::function<bool()>;
    class Flow;

    explicit FlowManager(std::string_view managerName);
    FlowManager(const FlowManager&) = delete;
    ~FlowManager();
    const std::string& Name() const { return name; }

    // --- Building a sequence: Begin, any number of Charge, End. Another order throws std::logic_error ---
    void Begin(std::string_view contextName, ContextPriority priority = ContextPriority::Normal,
        Action onComplete = nullptr);
    Flow& Charge(std::string_view flowName);
    // Interrupts whatever is playing in the first step in which the condition holds.
    void InterruptWhen(Predicate condition);
    void End();

    // --- Running ---
    void Update();
    // Tells that the running step is finished. Steps that run together need one call each.
    void GoToNextFlow();
    // The same for who may be late: it ends the step that runs now, and no other.
    Action EndOfStep();
    // While it is paused, the playing sequence of that name does not hear GoToNextFlow. Resuming is itself
    // such a call; it answers false for any other name.
    void Pause(std::string_view contextName);
    bool Resume(std::string_view contextName);
    // Ends the running steps with their interrupt actions; the sequence goes on with those after them.
    void Interrupt();
    bool IsRunning() const { return state == FlowContextState::Playing; }

private:
    class FlowContext;

    void StartNextContext();
    void UpdatePlaying();
    void CompleteContext();

    std::string name;
    std::deque<std::shared_ptr<FlowContext>> queue;
    std::vector<std::shared_ptr<FlowContext>> stack;
    std::shared_ptr<FlowContext> building;
    std::shared_ptr<FlowContext> playing;
    FlowContextState state = FlowContextState::None;
    Predicate interruptCondition;
};

// One step of a sequence. The calls that set it up answer the flow itself.
class FlowManager::Flow {
public:
    explicit Flow(std::string_view flowName);

    Flow& If(Predicate condition); // asked when its turn comes; false skips it
    Flow& Then(Action callback); // what it does
    Flow& OnComplete(Action callback);
    Flow& OnInterrupt(Action callback);
    // Flows of one tag run together and finish together.
    Flow& TagParallel(std::string_view tag);
    Flow& TagSwitch(std::string_view tag);

    const std::string& FlowName() const { return name; }
    const std::string& ParallelTag() const { return parallelTag; }
    const std::string& SwitchCaseTag() const { return switchTag; }
    FlowState State() const { return state; }

private:
    friend class FlowManager;

    bool Start();
    bool Update();

    std::string name;
    FlowState state = FlowState::None;
    Predicate startCondition;
    Action onThen, onComplete, onInterrupt;
    std::string parallelTag, switchTag;
};
