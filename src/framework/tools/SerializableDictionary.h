#pragma once

#include "engine/core/OrderedMap.h"

// A dictionary in saved records. It is written as `keys` and `values`.
template <class K, class V> using SerializableDictionary = OrderedMap<K, V>;
