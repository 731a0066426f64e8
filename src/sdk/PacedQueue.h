#pragma once

#include "engine/core/Clock.h"

#include <deque>
#include <utility>

// Events on their way to a service: first in, first out, each at least `pause` seconds after the one before.
template <class T> class PacedQueue {
public:
    explicit PacedQueue(float pause_)
        : pause(pause_)
    {
    }

    void Push(T event) { events.push_back(std::move(event)); }

    // Every frame while the service works.
    template <class Send> void Update(const Send& send)
    {
        if (events.empty() || Clock::GameTime() - lastTime <= pause)
            return;
        const T event = std::move(events.front());
        events.pop_front();
        lastTime = Clock::GameTime();
        send(event);
    }

private:
    std::deque<T> events;
    float pause;
    float lastTime = 0;
};
