#include "merging/GameDataText.h"

#include "engine/core/Strings.h"
#include "framework/GameBundleManager.h"

#include <fmt/format.h>
#include <stdexcept>

std::string GameDataText(const std::string& name, std::string_view complaint)
{
    const TextAsset* asset = GameBundleManager::GetTextAsset(name);
    if (!asset || Strings::IsBlank(asset->Text()))
        throw std::runtime_error(fmt::format("{}: {}", name, complaint));
    return asset->Text();
}
