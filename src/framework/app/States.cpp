/*
 * Moves the app from one state to the next, or loads the current one again. ChangeState and
 * ReloadState only check and note a wish; the work is done by SwitchStates, which has to be called
 * repeatedly. A change goes from requestedState to targetState while it loads, and then to
 * currentState. One object is kept for each state type, so entering a state again reuses the old
 * object with new parameters.
 */
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "framework/State.h"
#include "framework/TypeName.h"

static std::type_index TypeOf(const State& state)
{
    // For a reference to a polymorphic class typeid gives the type of the actual object, so
    // derived states are told apart.
    return typeid(state);
}
static const std::string& NameOf(const State& state)
{
    return TypeName(typeid(state));
}

void App::ChangeState(std::unique_ptr<State> state)
{
    const std::string& type = NameOf(*state);
    if (currentState && TypeOf(*currentState) == TypeOf(*state))
        GameDebug::LogError(Tag(),
            "Can't change {} twice! if you want to reload state please call <color = "
            "green>App.Instance.ReloadState</color>",
            type);
    else if (const State* next = requestedState ? requestedState.get() : targetState)
        RefuseChange(type, *next, "changing");
    else if (IsReloading())
        RefuseChange(type, *currentState, "reloading");
    else {
        requestedState = std::move(state);
        flow = AppFlow::StateChanging;
    }
}

// The passed state serves only as a carrier of parameters and is destroyed on return. With no
// current state, and nothing under way, the call does nothing.
void App::ReloadState(std::unique_ptr<State> state)
{
    const std::string& type = NameOf(*state);
    if (currentState && TypeOf(*currentState) != TypeOf(*state))
        GameDebug::LogError(Tag(),
            "Can't reload {0} because {0} not the current state! if you want to change state please call "
            "<color = green>App.Instance.ChangeState</color>",
            type);
    else if (IsReloading())
        RefuseChange(type, *currentState, "reloading");
    else if (const State* next = requestedState ? requestedState.get() : targetState)
        RefuseChange(type, *next, "changing");
    else if (currentState) {
        flow = AppFlow::StateReload;
        // The parameters are handed over at once, but ReLoad waits for the next SwitchStates.
        currentState->OnLoadStateParameters(*state);
    }
}

bool App::IsReloading() const
{
    return flow == AppFlow::StateReload || flow == AppFlow::StateReloading;
}

void App::RefuseChange(const std::string& type, const State& busy, std::string_view doing) const
{
    GameDebug::LogError(
        Tag(), "Can't change to{}! because <color = green>{}</color> is {}!", type, NameOf(busy), doing);
}

void App::SwitchStates()
{
    // BeginChange empties requestedState, so each request is begun once.
    if (requestedState)
        BeginChange();
    if (targetState && targetState->IsLoadingComplete()
        && targetState->GetFlow() == State::StateFlow::Loading) {
        previousState = currentState;
        // Emptying targetState is what lets ChangeState accept the next request.
        currentState = std::exchange(targetState, nullptr);
        flow = AppFlow::Normal;
    } else if (flow == AppFlow::StateReload) {
        // Set before ReLoad; whether the reload is complete is first asked in a later call, as the
        // branches exclude each other.
        flow = AppFlow::StateReloading;
        currentState->ReLoad();
    } else if (flow == AppFlow::StateReloading && currentState->IsComplete()) {
        flow = AppFlow::Normal;
    }
}

// The first object of a type is the one that is kept; later ones only carry parameters to it.
void App::BeginChange()
{
    std::unique_ptr<State> parameters = std::move(requestedState);
    std::unique_ptr<State>& registered = states[TypeOf(*parameters)];
    // Must be noted before the move below fills the slot.
    const bool isFirst = !registered;
    if (isFirst)
        registered = std::move(parameters);

    targetState = registered.get();
    if (!isFirst)
        targetState->OnLoadStateParameters(*parameters);
    // There is nothing to hand over when the very first state is entered.
    if (currentState)
        targetState->OnPreLoad(currentState);
    targetState->Load(isFirst);
}

// The one that is loading comes first.
void App::ForStates(void (State::*step)())
{
    if (State* loading = targetState)
        (loading->*step)();
    if (currentState)
        (currentState->*step)();
}

State* App::FindState(std::type_index type) const
{
    const auto found = states.find(type);
    return found == states.end() ? nullptr : found->second.get();
}

void App::UnloadState(std::type_index type)
{
    if (State* state = FindState(type))
        state->Unload();
}
