#pragma once

// What most files include and what costs most to read, compiled once for all libraries.
#include <algorithm>
#include <coroutine>
#include <deque>
#include <fmt/format.h>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// The code of these is made in engine/core/ParseJson.cpp only.
extern template class nlohmann::basic_json<>;
extern template class nlohmann::basic_json<nlohmann::ordered_map>;
