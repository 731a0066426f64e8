/*
 * Loads the sprite atlases of one bundle in the quality the player chose and remembers which are
 * loaded. The calls for several atlases end in LoadSpriteAtlas, which picks the form, and that
 * uses TryLoad.
 */
#include "framework/bundles/BundleAsset.h"

#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFile.h"
#include "framework/App.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr std::string_view LowSuffix = "_low";
}

bool BundleAsset::WantsLowQuality()
{
    // Before there is an App, the full form is used.
    return App::Instance() && !App::Instance()->OpenHighQuality();
}

bool BundleAsset::IsLow(std::string_view atlas)
{
    return atlas.ends_with(LowSuffix);
}

BundleAsset::BundleAsset(std::string bundleName, std::string hash, std::unique_ptr<BundleFile> bundleFile)
    : name(std::move(bundleName))
    , hash128(std::move(hash))
    , file(std::move(bundleFile))
{
}

// Defined here because the header only declares BundleFile, and unique_ptr needs the whole class
// to delete it.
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
    // For "ui" this tries "ui_low". If that is missing or fails to load, the full "ui" follows.
    if (WantsLowQuality() && file->Has(low, AssetType::Atlas) && TryLoad(low))
        return;
    if (!TryLoad(full))
        throw std::runtime_error("图集[" + full + "]不存在请检查 BundleStructure.json !");
}

void BundleAsset::LoadAllSpriteAtlas()
{
    // A single loaded atlas is enough to skip the rest.
    if (loadedAtlases.empty())
        LoadUnloadSpriteAtlas();
}

// The bundle itself knows them best: the catalogue may belong to an older or newer version of it.
void BundleAsset::LoadUnloadSpriteAtlas()
{
    // Small forms are passed over, as LoadSpriteAtlas finds them from the full name.
    for (const BundleFile::Entry& entry : file->Entries())
        if (entry.type == AssetType::Atlas && !IsLow(entry.name))
            LoadSpriteAtlas(entry.name);
}
