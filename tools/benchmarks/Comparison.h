#pragma once

#include <benchmark/benchmark.h>
#include <chrono>

// Machines differ, so a benchmark also tells how its result relates to a limit that players would feel, or to
// another program that does the same. Below 1 is good.
class Comparison {
public:
    // Both in seconds for each iteration.
    Comparison(benchmark::State& state_, const char* name_, double other_)
        : state(state_)
        , name(name_)
        , other(other_)
    {
    }
    ~Comparison()
    {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
        state.counters[name] = passed.count() / static_cast<double>(state.iterations()) / other;
    }

private:
    benchmark::State& state;
    const char* name;
    double other;
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};
