/*
 * Reads a lesson from data and runs its steps in order through a FlowManager. Start charges one
 * flow for each step; Run executes the step, and its callback moves on to the next flow. Finished
 * steps are kept and still updated until Complete clears them at the end of the lesson.
 */
#include "tutorial/Ftue.h"

#include "engine/core/JsonRecords.h"
#include "framework/FlowManager.h"
#include "tutorial/MakeFtueKinds.h"

#include <algorithm>
#include <fmt/format.h>

Ftue::Ftue(const Json& data)
    : id(data.at("id"))
    , saveFtue(data.value("saveFtue", false))
{
    for (const Json& trigger : data.at("Triggers"))
        triggers.push_back(MakeFtueTrigger(trigger));
    for (const Json& step : data.at("Behaviours"))
        behaviours.push_back(MakeFtueBehaviour(step));
}

Ftue::~Ftue() = default;

bool Ftue::Validate() const
{
    return !triggers.empty() && !behaviours.empty()
        && std::ranges::all_of(triggers, [](const auto& trigger) { return trigger->Validate(); })
        && IsPossible();
}

// Later steps may need what the first ones bring.
bool Ftue::IsPossible() const
{
    for (const auto& step : behaviours)
        if (const auto* first = dynamic_cast<const IFtueCondition*>(step.get()))
            return first->IsPossible();
    return true;
}

// Separators have no flow, but count.
void Ftue::Start(FlowManager& flows, Action onComplete)
{
    // A second Start during a run does nothing, and its onComplete is dropped.
    if (std::exchange(isStarted, true))
        return;
    flows.Begin(fmt::format("Ftue{}", id), FlowManager::ContextPriority::High,
        [this, onComplete = std::move(onComplete)] { Complete(onComplete); });
    // Names keep the index in the list: with a separator in the middle, lesson 5 has Ftue5_0 and
    // Ftue5_2.
    for (std::size_t i = 0; i < behaviours.size(); ++i)
        if (IFtueBehaviour* step = behaviours[i].get())
            flows.Charge(fmt::format("Ftue{}_{}", id, i)).Then([this, step, &flows] { Run(*step, flows); });
    flows.End();
}

void Ftue::Run(IFtueBehaviour& step, FlowManager& flows)
{
    behaviour = &step;
    step.Execute([this, &step, &flows] {
        completeBehaviours.push_back(&step);
        flows.GoToNextFlow();
    });
}

void Ftue::Complete(const Action& onComplete)
{
    behaviour = nullptr;
    completeBehaviours.clear();
    onComplete();
    isStarted = false;
}

// Steps may go on in here.
void Ftue::Update()
{
    if (behaviour)
        behaviour->Update();
    // By index, because a step that finishes during its Update makes the vector grow, which would
    // break iterators.
    for (std::size_t i = 0; i < completeBehaviours.size(); ++i)
        completeBehaviours[i]->Update();
}
