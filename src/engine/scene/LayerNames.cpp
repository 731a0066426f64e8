#include "engine/scene/LayerNames.h"

#include <array>
#include <fmt/format.h>
#include <stdexcept>
#include <utility>

Layer ParseLayer(std::string_view name)
{
    static constexpr std::array<std::pair<std::string_view, Layer>, 7> names { {
        { "Default", Layer::Default },
        { "UI", Layer::UI },
        { "MapUI", Layer::MapUI },
        { "Drag", Layer::Drag },
        { "Agile", Layer::Agile },
        { "Scene", Layer::Scene },
        { "Game", Layer::Game },
    } };
    for (const auto& [known, layer] : names)
        if (known == name)
            return layer;
    throw std::invalid_argument(fmt::format("\"{}\" is no layer", name));
}
