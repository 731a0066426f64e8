#pragma once

#include <functional>
#include <string>
#include <vector>

// Runs `job` for each index below `count` on all processors. Exceptions do not stop the others: their texts
// are the answer.
std::vector<std::string> RunParallel(std::size_t count, const std::function<void(std::size_t)>& job);
