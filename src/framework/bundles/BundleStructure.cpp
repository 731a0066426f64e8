#include "framework/bundles/BundleStructure.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"
#include "framework/Resources.h"

#include <algorithm>

namespace {
constexpr const char* UpgradedKey = "UpgradedBundleStructure";

std::optional<BundleStructure> current;

BundleStructure LoadPacked()
{
    const TextAsset* packed = Resources::LoadText("BundleStructure");
    if (!packed)
        throw std::runtime_error(
            "Resources目录中找不到BundleStructure.json文件,请勿随意挪动该文件到其它地方!");
    BundleStructure structure;
    if (std::string error; !ParseRecord(packed->Text(), structure, &error))
        throw std::runtime_error("BundleStructure.json: " + error);
    return structure;
}
}

std::optional<BundleStructure> BundleStructure::ParseUpgrade(const std::string& text)
{
    BundleStructure upgrade;
    if (!ParseRecord(text, upgrade) || !upgrade.IsUsable())
        return std::nullopt;
    const BundleStructure packed = LoadPacked();
    for (const Bundle& bundle : packed.Bunldes)
        if (bundle.local && !upgrade.Find(bundle.name)) {
            Log::Error("A newer catalogue lacks {}", bundle.name);
            return std::nullopt;
        }
    // Only the game itself knows what is packed with it, and under which names.
    upgrade.packagePrefix = packed.packagePrefix;
    upgrade.packageSuffix = packed.packageSuffix;
    for (Bundle& bundle : upgrade.Bunldes) {
        const Bundle* own = packed.Find(bundle.name);
        bundle.local = own && own->local;
    }
    return upgrade;
}

const BundleStructure::Bundle* BundleStructure::Find(std::string_view bundleName) const
{
    const auto found = std::find_if(
        Bunldes.begin(), Bunldes.end(), [&](const Bundle& bundle) { return bundle.name == bundleName; });
    return found == Bunldes.end() ? nullptr : &*found;
}

std::string BundleStructure::PackageName(const std::string& bundleName) const
{
    std::string name = bundleName;
    if (!Strings::IsBlank(packagePrefix)) {
        const std::size_t slash = name.find('/');
        if (slash == name.npos || slash != name.rfind('/')) {
            GameDebug::LogError("BundleStructure",
                "Bundle名称设置错误，Bundle名称必须包含\\，切只能有一个\\，当前名称为：" + name);
            return name;
        }
        name.insert(slash + 1, packagePrefix + "_");
    }
    return Strings::IsBlank(packageSuffix) ? name : name + packageSuffix;
}

bool BundleStructure::IsUsable() const
{
    return !Bunldes.empty() && std::all_of(Bunldes.begin(), Bunldes.end(), [this](const Bundle& bundle) {
        return Files::IsSafeName(bundle.name) && Files::IsSafeName(PackageName(bundle.name));
    });
}

const BundleStructure& BundleStructure::Instance()
{
    if (!current)
        current = ParseUpgrade(UpgradedBundleStructure());
    if (!current)
        current = LoadPacked();
    return *current;
}

void BundleStructure::Reload()
{
    current.reset();
}

std::string BundleStructure::UpgradedBundleStructure()
{
    return Preferences::GetString(UpgradedKey);
}

void BundleStructure::SetUpgradedBundleStructure(const std::string& text)
{
    Preferences::SetString(UpgradedKey, text);
}
