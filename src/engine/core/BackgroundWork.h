#pragma once

#include <atomic>
#include <functional>
#include <future>
#include <optional>
#include <utility>

// Work for another thread, such as reading a file. Whoever started it asks each frame whether it is done.
class BackgroundWork {
public:
    explicit BackgroundWork(std::function<void()> work);
    ~BackgroundWork() { Wait(); }

    bool IsDone() const { return isDone; }
    void Wait();

    // Tools hold virtual time to real time while it is not 0.
    static int RunningCount();
    // For moments after which the program may be gone, such as a pause.
    static void WaitForAll();

private:
    std::atomic<bool> isDone = false;
    std::future<void> result;
};

// Something that another thread makes before it is needed.
template <class T> class MadeAhead {
public:
    void Begin(std::function<T()> make)
    {
        Take();
        work.emplace([this, make = std::move(make)] { made = make(); });
    }
    bool IsReady() const { return work && work->IsDone(); }
    // Waits for it. Nothing when it was never begun or has failed, which the log tells.
    std::optional<T> Take()
    {
        work.reset();
        return std::exchange(made, std::nullopt);
    }

private:
    std::optional<T> made;
    std::optional<BackgroundWork> work; // last: it uses the other until its end
};
