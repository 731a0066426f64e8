#include "merging/GameDataText.h"

#include "engine/core/Strings.h"
#include "framework/GameBundleManager.h"

std::string GameDataText(const std::string& name)
{
    const TextAsset* asset = GameBundleManager::GetTextAsset(name);
    if (!asset || Strings::IsBlank(asset->Text()))
        return {};
    return asset->Text();
}
