#include "board/GameDataText.h"

#include "framework/GameBundleManager.h"

std::string GameDataText(const std::string& name)
{
    const TextAsset* asset = GameBundleManager::GetTextAsset(name);
    if (!asset || asset->Text().find_first_not_of(" \t\r\n") == std::string::npos)
        return {};
    return asset->Text();
}
