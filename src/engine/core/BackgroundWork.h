#pragma once

#include <atomic>
#include <functional>
#include <future>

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
