#include "framework/QVSetting.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/core/Strings.h"
#include "engine/scene/Asset.h"
#include "framework/GameBundleManager.h"
#include "framework/Resources.h"

void RefuseUnloadedSetting(const std::string& name)
{
    throw std::logic_error(name + " is asked before its Load(), which GameSettingLoader calls");
}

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

std::string QVSetting::ChangedText(const std::string& name, const std::string& packaged)
{
    const std::string remote = CloudFlag::GetString(name);
    if (Strings::IsBlank(remote))
        return {};
    Json all = ParseJson(packaged);
    for (const auto& [member, value] : ParseJson(remote).get<std::map<std::string, Json>>())
        if (!value.is_null())
            all[member] = value;
    return all.dump();
}

void QVSetting::LogRemoteMistake(const std::string& name, const char* mistake)
{
    Log::Error("The remote setting {} is not used: {}", name, mistake);
}
