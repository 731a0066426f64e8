#pragma once

#include "engine/core/Json.h"
#include "engine/scene/Node.h"

#include <string_view>

// A layer by the name that templates use. An unknown one throws std::invalid_argument.
Layer ParseLayer(std::string_view name);

template <class AnyJson> void from_json(const AnyJson& json, Layer& layer)
{
    layer = ParseLayer(json.template get<std::string>());
}
