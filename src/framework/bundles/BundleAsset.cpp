#include "framework/bundles/BundleAsset.h"

#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFile.h"
#include "framework/App.h"
#include "framework/bundles/BundleStructure.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr std::string_view LowSuffix = "_low";

bool WantsHighQuality()
{
    return !App::Instance() || App::Instance()->OpenHighQuality();
}

const std::vector<BundleStructure::ImageAtlas>& AtlasesOf(std::string_view bundle)
{
    static const std::vector<BundleStructure::ImageAtlas> none;
    const BundleStructure::Bundle* entry = BundleStructure::Instance().Find(bundle);
    return entry ? entry->atlas : none;
}

bool Lists(std::string_view bundle, std::string_view atlas)
{
    const auto& atlases = AtlasesOf(bundle);
    return std::any_of(
        atlases.begin(), atlases.end(), [&](const auto& listed) { return listed.name == atlas; });
}
}

BundleAsset::BundleAsset(std::string bundleName, std::string hash, std::unique_ptr<BundleFile> bundleFile)
    : name(std::move(bundleName))
    , hash128(std::move(hash))
    , file(std::move(bundleFile))
{
}

BundleAsset::~BundleAsset() = default;

bool BundleAsset::TryLoad(const std::string& atlas)
{
    if (!HasAtlas(atlas) && file->Load<SpriteAtlas>(atlas))
        loadedAtlases.insert(atlas);
    return HasAtlas(atlas);
}

void BundleAsset::LoadSpriteAtlas(std::string_view atlas)
{
    const std::string full { atlas };
    const std::string low = full + std::string(LowSuffix);
    if (!WantsHighQuality() && Lists(name, low) && TryLoad(low))
        return;
    if (!Lists(name, full) || !TryLoad(full))
        throw std::runtime_error("图集[" + full + "]不存在请检查 BundleStructure.json !");
}

void BundleAsset::LoadAllSpriteAtlas()
{
    if (loadedAtlases.empty())
        LoadUnloadSpriteAtlas();
}

void BundleAsset::LoadUnloadSpriteAtlas()
{
    for (const auto& atlas : AtlasesOf(name))
        if (!atlas.name.ends_with(LowSuffix))
            LoadSpriteAtlas(atlas.name);
}
