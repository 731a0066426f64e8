#include "engine/core/BackgroundWork.h"

#include "engine/core/Log.h"

#include <atomic>

namespace {
std::atomic<int> runningCount = 0;
}

BackgroundWork::BackgroundWork(std::function<void()> work)
{
    ++runningCount;
    result = std::async(std::launch::async, [work = std::move(work)] {
        try {
            work();
        } catch (const std::exception& e) {
            Log::Error("Background work ended with an exception: {}", e.what());
        }
        --runningCount;
        runningCount.notify_all();
    });
}

bool BackgroundWork::IsDone() const
{
    return !result.valid() || result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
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
