#pragma once

#include "engine/core/Object.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

// Work that spans frames, written as one function:
//     Routine Blink(Ref<Node> lamp) { lamp->SetActive(false); co_await Seconds(1); lamp->SetActive(true); }
// It runs at once up to its first wait and goes on by itself, on the main thread, whether or not
// somebody keeps the returned handle. It takes its parameters by value, and a lambda with captures is never one.
class Routine {
    struct State;

public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;

    bool IsDone() const;
    // Ends it at its current wait; what it waits for goes on.
    void Stop();
    // Ends it, instead of resuming it, once the owner is destroyed.
    Routine& StopWith(Object* owner);

    // A wait for the routine's end. It passes on the exception that ended it.
    struct Join {
        std::shared_ptr<State> inner;
        bool await_ready() const;
        void await_suspend(Handle waiting);
        void await_resume() const;
    };
    Join operator co_await() const { return { state }; }

    // Resumes what is due. The engine calls it once a frame.
    static void RunFrame();
    // Ends all routines, at the end of the program.
    static void StopAll();

private:
    friend struct WaitUntil;
    friend class Signal;
    using Ready = std::function<bool()>;

    explicit Routine(std::shared_ptr<State> of)
        : state(std::move(of))
    {
    }
    static void Wait(Handle waiting, Ready ready);
    static void Resume(const std::shared_ptr<State>& state);

    std::shared_ptr<State> state;
};

struct Routine::promise_type {
    struct Final {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle finished) const noexcept;
        void await_resume() const noexcept { }
    };

    promise_type();
    Routine get_return_object() { return Routine { state }; }
    std::suspend_never initial_suspend() const noexcept { return {}; }
    Final final_suspend() const noexcept { return {}; }
    void return_void() const noexcept { }
    void unhandled_exception();

    std::shared_ptr<State> state;
};

// Waits, looked at once a frame, until the question is answered with yes.
struct WaitUntil {
    std::function<bool()> ready;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting) { Routine::Wait(waiting, std::move(ready)); }
    void await_resume() const { }
};

WaitUntil NextFrame();
// Game time: it stands still while the application is paused.
WaitUntil Seconds(float duration);

// Lets a routine wait for a callback: hand out copies, call Set() on one, co_await another.
class Signal {
public:
    Signal();
    void Set() const;
    bool IsSet() const;
    // Ends the routines that wait for it, which will never be set.
    void Abandon() const;

    bool await_ready() const { return IsSet(); }
    void await_suspend(Routine::Handle waiting) const;
    void await_resume() const { }

private:
    struct Shared;
    std::shared_ptr<Shared> shared;
};
