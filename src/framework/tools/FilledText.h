#pragma once

#include "framework/LocalizationManager.h"

#include <fmt/format.h>

// "2d 5h" for "{0}d {1}h": the text of a key in the player's language, with its gaps filled in.
template <class... Parts> std::string FilledText(std::string_view key, const Parts&... parts)
{
    return fmt::format(fmt::runtime(LocalizationManager::GetLocalizationStr(key)), parts...);
}
