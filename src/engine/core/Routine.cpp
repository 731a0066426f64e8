#include "engine/core/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <list>
#include <vector>

struct Routine::State {
    // All that have not ended, whatever they wait for. Nobody else need know of them, and a frame keeps itself.
    static inline std::list<std::shared_ptr<State>> living;
    std::list<std::shared_ptr<State>>::iterator place;

    Handle frame;
    std::shared_ptr<State> waiting; // goes on when this one has ended
    std::exception_ptr error;
    Ref<Object> owner;
    bool hasOwner = false;
    bool running = true; // its code is on the stack right now
    bool stopped = false;
    bool done = false;

    bool MayGoOn() const { return !stopped && (!hasOwner || owner); }

    void Destroy()
    {
        done = true;
        Handle ending = std::exchange(frame, nullptr);
        if (!ending)
            return;
        const std::shared_ptr<State> self = std::move(*place);
        living.erase(place);
        ending.destroy();
    }
    // Together with those who wait for its end.
    void DestroyAll()
    {
        const std::shared_ptr<State> next = std::move(waiting);
        Destroy();
        if (next)
            next->DestroyAll();
    }
};

namespace {
struct Waiting {
    std::shared_ptr<void> state;
    std::function<bool()> ready;
};
std::vector<Waiting> waitingList;

std::string Describe(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "unknown exception";
    }
}
}

Routine::promise_type::promise_type()
    : state(std::make_shared<State>())
{
    state->frame = Handle::from_promise(*this);
    state->place = State::living.insert(State::living.end(), state);
}

void Routine::promise_type::unhandled_exception()
{
    state->error = std::current_exception();
}

// Not inlined: it ends the very frame in which its awaiter lives.
[[gnu::noinline]] void Routine::promise_type::Final::await_suspend(Handle finished) const noexcept
{
    std::shared_ptr<State> ended = finished.promise().state;
    std::shared_ptr<State> next = std::move(ended->waiting);
    ended->running = false;
    ended->Destroy();
    if (next)
        Resume(next);
    else if (ended->error)
        Log::Error("A routine ended with an exception: {}", Describe(ended->error));
}

bool Routine::IsDone() const
{
    return !state || state->done;
}

void Routine::Stop()
{
    if (!state)
        return;
    state->stopped = true;
    if (!state->running)
        state->Destroy();
}

Routine& Routine::StopWith(Object* owner)
{
    if (state) {
        state->owner = owner;
        state->hasOwner = true;
    }
    return *this;
}

bool Routine::Join::await_ready() const
{
    return !inner || inner->done;
}

void Routine::Join::await_suspend(Handle waiting)
{
    waiting.promise().state->running = false;
    inner->waiting = waiting.promise().state;
}

void Routine::Join::await_resume() const
{
    if (inner && inner->error)
        std::rethrow_exception(inner->error);
}

void Routine::Wait(Handle waiting, Ready ready)
{
    const std::shared_ptr<State>& state = waiting.promise().state;
    state->running = false;
    waitingList.push_back({ state, std::move(ready) });
}

void Routine::Resume(const std::shared_ptr<State>& state)
{
    if (state->done)
        return;
    if (!state->MayGoOn()) {
        state->Destroy();
        return;
    }
    state->running = true;
    state->frame.resume();
}

void Routine::RunFrame()
{
    // What begins to wait during this pass is looked at in the next frame.
    std::vector<Waiting> looking = std::exchange(waitingList, {});
    std::vector<Waiting> later;
    for (Waiting& entry : looking) {
        auto state = std::static_pointer_cast<State>(entry.state);
        if (state->done)
            continue;
        if (state->MayGoOn() && !entry.ready())
            later.push_back(std::move(entry));
        else
            Resume(state);
    }
    waitingList.insert(
        waitingList.begin(), std::make_move_iterator(later.begin()), std::make_move_iterator(later.end()));
}

void Routine::StopAll()
{
    while (!State::living.empty()) // what ends may start others
        State::living.front()->Destroy();
    waitingList.clear();
}

WaitUntil NextFrame()
{
    return { [] { return true; } };
}

WaitUntil Seconds(float duration)
{
    return { [due = Clock::GameTime() + duration] { return Clock::GameTime() >= due; } };
}

struct Signal::Shared {
    bool set = false;
    std::vector<std::shared_ptr<Routine::State>> waiting;
};

Signal::Signal()
    : shared(std::make_shared<Shared>())
{
}

bool Signal::IsSet() const
{
    return shared->set;
}

void Signal::Set() const
{
    shared->set = true;
    for (const auto& state : std::exchange(shared->waiting, {}))
        Routine::Resume(state);
}

void Signal::Abandon() const
{
    for (const auto& state : std::exchange(shared->waiting, {}))
        state->DestroyAll();
}

void Signal::await_suspend(Routine::Handle waiting) const
{
    const auto& state = waiting.promise().state;
    state->running = false;
    shared->waiting.push_back(state);
}
