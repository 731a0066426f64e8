#include "shell/Timer.h"

void Timer::AddDelayFunc(float seconds, Action action)
{
    if (seconds == 0)
        return action();
    waiting.push_back({ currentTime + seconds, nullptr, std::move(action) });
}

void Timer::AddDelayFunc(std::function<bool()> condition, Action action)
{
    waiting.push_back({ 0, std::move(condition), std::move(action) });
}

void Timer::ClearDelayTask()
{
    waiting.clear();
}

// Callbacks may add entries, which are reached in the same walk, and clear the list. Each leaves the list
// before its action runs, so that a mistake in one never makes another run twice.
void Timer::Update(float seconds)
{
    deltaTime = seconds;
    currentTime += seconds;
    for (std::size_t i = 0; i < waiting.size();) {
        const DelayAction entry = waiting[i];
        if (!entry.IsDue()) {
            ++i;
            continue;
        }
        if (i >= waiting.size())
            return;
        waiting.erase(waiting.begin() + static_cast<std::ptrdiff_t>(i));
        entry.action();
    }
}
