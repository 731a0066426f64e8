#include "Parallel.h"

#include <algorithm>
#include <atomic>
#include <thread>

std::vector<std::string> RunParallel(std::size_t count, const std::function<void(std::size_t)>& job)
{
    std::vector<std::string> errors(count);
    std::atomic<std::size_t> next = 0;
    auto work = [&] {
        for (std::size_t i = next++; i < count; i = next++) {
            try {
                job(i);
            } catch (const std::exception& e) {
                errors[i] = e.what();
            }
        }
    };
    std::vector<std::jthread> threads;
    for (std::size_t i = 1; i < std::min<std::size_t>(count, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(work);
    work();
    threads.clear();
    std::erase(errors, "");
    return errors;
}
