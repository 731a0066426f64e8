#pragma once

#include "engine/core/Json.h"

#include <vector>

// Wraps a list that is a whole text, written as `values`.
template <class T> struct JsonTemplate {
    std::vector<T> values;
    JSON_FIELDS(JsonTemplate, values)
};
