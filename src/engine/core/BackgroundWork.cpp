#include "engine/core/BackgroundWork.h"

#include "engine/core/Log.h"

namespace {
std::atomic<int> runningCount = 0;
}

BackgroundWork::BackgroundWork(std::function<void()> work)
{
    const auto run = [this, work = std::move(work)] {
        try {
            work();
        } catch (const std::exception& e) {
            Log::Error("Background work ended with an exception: {}", e.what());
        }
        isDone = true; // before it stops counting: when nothing runs, all is done
        --runningCount;
        runningCount.notify_all();
    };
    ++runningCount;
    try {
        result = std::async(std::launch::async, run);
    } catch (const std::system_error&) {
        run(); // no thread is left for it
    }
}

void BackgroundWork::Wait()
{
    if (result.valid())
        result.wait();
}

int BackgroundWork::RunningCount()
{
    return runningCount;
}

void BackgroundWork::WaitForAll()
{
    for (int count = runningCount; count != 0; count = runningCount)
        runningCount.wait(count);
}
