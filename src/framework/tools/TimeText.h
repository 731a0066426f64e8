#pragma once

#include "framework/LocalizationManager.h"

#include <fmt/format.h>

// "2d 5h" for "{0}d {1}h", in the player's language. Its texts go by the English ones.
template <class... Parts> std::string TimeText(std::string_view english, const Parts&... parts)
{
    return fmt::format(fmt::runtime(LocalizationManager::GetLocalizationStr(english)), parts...);
}
