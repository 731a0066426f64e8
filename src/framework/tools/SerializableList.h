#pragma once

#include "engine/core/Json.h"

#include <vector>

// A list that is a record of its own, written as `data`.
template <class T> struct SerializableList {
    std::vector<T> data;
    JSON_FIELDS(SerializableList, data)
};
