#include "framework/QVSetting.h"

#include "engine/scene/Asset.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"

TextAsset* QVSetting::GetTextAsset(std::string_view name) const
{
    return GameBundleManager::GetTextAsset(name);
}

TextAsset* PackagedSetting::GetTextAsset(std::string_view name) const
{
    return Resources::LoadText(name);
}

std::string QVSetting::PackagedText(const QVSetting& setting, const std::string& name)
{
    const TextAsset* asset = setting.GetTextAsset(name);
    if (!asset)
        throw std::runtime_error("资源" + name + ".json找不到！请检查路径是否正确！ ");
    return asset->Text();
}
