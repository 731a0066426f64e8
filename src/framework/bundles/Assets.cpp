// The loaded bundles, and finding what is in them.
#include "engine/Engine.h"
#include "engine/animation/Clip.h"
#include "engine/audio/Audio.h"
#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFile.h"
#include "engine/text/Font.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleStructure.h"

#include <algorithm>

namespace {
// A sprite's atlas is loaded when the first of its pictures is asked for.
Sprite* LoadSprite(BundleAsset& bundle, std::string_view name)
{
    // Works at once if the atlas is already loaded. Otherwise the bundle's remaining atlases are
    // loaded and the sprite is asked for again; the result is null if that fails too.
    if (Sprite* sprite = bundle.File().Load<Sprite>(name))
        return sprite;
    bundle.LoadUnloadSpriteAtlas();
    return bundle.File().Load<Sprite>(name);
}

// Lets the engine's templates and widgets find assets in the bundles.
class BundleAssets final : public AssetSource {
    Sprite* FindSprite(std::string_view name) override { return GameBundleManager::GetSprite(name); }
    Font* FindFont(std::string_view name) override { return GameBundleManager::GetAsset<Font>(name); }
    AnimationClip* FindClip(std::string_view name) override
    {
        return GameBundleManager::GetAnimationClip(name);
    }
    AudioClip* FindAudio(std::string_view name) override
    {
        return GameBundleManager::GetAsset<AudioClip>(name);
    }
    Template* FindTemplate(std::string_view name) override { return GameBundleManager::GetPrefab(name); }
};

// Opens a bundle from a file in one go, without a request. A file that cannot be opened is logged
// and registers nothing.
bool OpenNow(const std::string& bundle, const std::string& file)
{
    std::string error;
    auto opened = BundleFile::Open(file, error);
    if (!opened) {
        Log::WriteError(error);
        return false;
    }
    // Only the name is known here. Atlases are left alone until LoadSprite needs one.
    BundleData::Get().Register({ bundle, "", "", {} }, std::move(opened), false);
    return true;
}

// Templates keep the sprites that they show. Those of an unloaded bundle are gone.
void NotificationUnload(BundleData& data, const std::string& unloaded)
{
    for (const auto& [name, bundle] : data.loadedBundles) {
        // Only the local versions tell the dependencies, so a bundle without an entry there is
        // passed over. Direct dependencies alone are looked at.
        const BundleVersionItem* version = data.localVersions.Find(name);
        if (!version || !Contains(version->dependencies, unloaded))
            continue;
        bundle->File().RemakeTemplates();
        // The index may still hold the templates from before the remake. Forgetting them makes
        // FindAsset fetch the new ones.
        data.index.Forget(*bundle);
    }
}
}

void BundleData::Register(
    const BundleVersionItem& version, std::unique_ptr<BundleFile> file, bool loadsAtlases)
{
    // One object serves for the whole program. It is set on each call, because Shutdown takes it
    // away and a later Register has to bring it back.
    static BundleAssets assets;
    AssetSource::Use(&assets);
    auto bundle = std::make_unique<BundleAsset>(version.bundle, version.hash128, std::move(file));
    GameDebug::DebugTrace("GameBundleManager", "bundle:{}  hash128:{}", version.bundle, version.hash128);
    if (loadsAtlases)
        bundle->LoadAllSpriteAtlas();
    // The index stores the address of the BundleAsset. Moving the unique_ptr into the map
    // afterwards does not change that address.
    index.Add(*bundle);
    loadedBundles[version.bundle] = std::move(bundle);
}

bool GameBundleManager::OpenStartBundle()
{
    if (!OpenNow("start", Application::ContentFolder() + "/start"))
        return false;
    // No catalogue lists its atlas.
    BundleData::Get().loadedBundles["start"]->File().Load<SpriteAtlas>("start_atlas");
    return true;
}

bool GameBundleManager::OpenPackedBundle(const std::string& bundleName)
{
    // A loaded bundle must not be opened again: registering it would replace the object that the
    // index entries point to. It counts as success.
    return HasLoaded(bundleName)
        || OpenNow(bundleName, GetBundlePath(BundleStructure::GetBundlePackageName(bundleName)));
}

// Goes on when a bundle cannot be opened; OpenNow has logged the reason.
void GameBundleManager::OpenPackedBundles()
{
    OpenStartBundle();
    for (const BundleStructure::Bundle& bundle : BundleStructure::Instance().Bunldes)
        if (bundle.local)
            OpenPackedBundle(bundle.name);
}

// Lists the templates of all loaded bundles, whether used yet or not. A name that two bundles
// share appears twice.
std::vector<std::string> GameBundleManager::GetPrefabNames()
{
    std::vector<std::string> names;
    for (const auto& [name, bundle] : BundleData::Get().loadedBundles)
        for (const BundleFile::Entry& entry : bundle->File().Entries())
            if (entry.type == AssetType::Template)
                names.push_back(entry.name);
    // Otherwise the names would come grouped by bundle.
    std::ranges::sort(names);
    return names;
}

// Finds an asset in whichever loaded bundle the index names, and keeps it in the entry, so that
// the next call returns it without loading.
Asset* GameBundleManager::FindAsset(std::string_view assetName)
{
    AssetIndex::Entry* entry = BundleData::Get().index.Find(assetName);
    if (!entry)
        return nullptr;
    // A load that failed leaves the entry empty, so it is tried again on the next call.
    if (!entry->asset)
        entry->asset = entry->isSprite ? LoadSprite(*entry->bundle, assetName)
                                       : entry->bundle->File().LoadAny(entry->path);
    return entry->asset;
}

// Looks in the named bundle alone and past the index. Nothing is kept in an entry, and no atlas is
// loaded beforehand as LoadSprite does.
Asset* GameBundleManager::FindAsset(std::string_view bundleName, std::string_view assetName)
{
    const auto& bundles = BundleData::Get().loadedBundles;
    if (const auto found = bundles.find(bundleName); found != bundles.end())
        return found->second->File().LoadAny(assetName);
    GameDebug::LogError("GameBundleManager", "Bundle {} not loaded! Asset:{}", bundleName, assetName);
    return nullptr;
}

TextAsset* GameBundleManager::GetTextAsset(std::string_view name)
{
    return GetAsset<TextAsset>(name);
}
Template* GameBundleManager::GetPrefab(std::string_view name)
{
    return GetAsset<Template>(name);
}
AnimationClip* GameBundleManager::GetAnimationClip(std::string_view name)
{
    return GetAsset<AnimationClip>(name);
}
Sprite* GameBundleManager::GetSprite(std::string_view name)
{
    return GetAsset<Sprite>(name);
}

// Tells which bundle an asset comes from without loading it; empty if no loaded bundle lists the
// name.
std::string GameBundleManager::GetResBundle(std::string_view assetName)
{
    const AssetIndex::Entry* entry = BundleData::Get().index.Find(assetName);
    return entry ? entry->bundle->GetName() : std::string();
}

bool GameBundleManager::HasLoaded(std::string_view bundle)
{
    return BundleData::Get().loadedBundles.contains(bundle);
}

// A bundle is at hand in three cases: a download of it was taken over, the catalogue marks it as
// packed with the app, or the file of its local version lies in the cache.
bool GameBundleManager::ExistInLocal(const std::string& bundle)
{
    const BundleData& data = BundleData::Get();
    const BundleStructure::Bundle* entry = BundleStructure::Instance().Find(bundle);
    const BundleVersionItem* local = data.localVersions.Find(bundle);
    return data.cacheVersions.Find(bundle) || (entry && entry->local)
        || (local && BundleCache::IsCached(bundle, local->hash128));
}

void GameBundleManager::UnLoad(const std::string& bundleName)
{
    BundleData& data = BundleData::Get();
    // Comes before the lookup, so that requests are dropped even for a bundle that is not loaded.
    data.DropRequests(bundleName, BundleRequest::State::Local);
    std::erase_if(
        data.interrupted, [&](const auto& request) { return request->GetBundleName() == bundleName; });
    const auto found = data.loadedBundles.find(bundleName);
    if (found == data.loadedBundles.end()) {
        GameDebug::Log("GameBundleManager", "<color=red>{}</color> has been unloaded!", bundleName);
        return;
    }
    GameDebug::Log(
        "GameBundleManager", "<color=green>{}</color> has <color=red>unloaded</color>!", bundleName);
    // Keeps the bundle alive until the end of the function. The index can still compare its
    // address, and the templates of dependent bundles are remade before its file is destroyed.
    const std::unique_ptr<BundleAsset> unloaded = std::move(found->second);
    // Erased before NotificationUnload, whose loop should meet only the bundles that remain.
    data.loadedBundles.erase(found);
    data.index.Remove(*unloaded);
    NotificationUnload(data, bundleName);
}

// Does nothing if the bundle is not loaded, or if it has some atlas already;
// LoadUnloadBundleSpriteAtlas fills in the rest.
void GameBundleManager::LoadBundleSpriteAtlas(std::string_view bundle)
{
    const auto& bundles = BundleData::Get().loadedBundles;
    if (const auto found = bundles.find(bundle); found != bundles.end())
        found->second->LoadAllSpriteAtlas();
}

// A bundle that is not loaded is ignored, but an atlas missing from a loaded one throws.
void GameBundleManager::LoadBundleSpriteAtlas(std::string_view bundle, std::string_view atlas)
{
    const auto& bundles = BundleData::Get().loadedBundles;
    if (const auto found = bundles.find(bundle); found != bundles.end())
        found->second->LoadSpriteAtlas(atlas);
}

void GameBundleManager::LoadUnloadBundleSpriteAtlas(std::string_view bundle)
{
    const auto& bundles = BundleData::Get().loadedBundles;
    if (const auto found = bundles.find(bundle); found != bundles.end())
        found->second->LoadUnloadSpriteAtlas();
}

void GameBundleManager::Shutdown()
{
    // Taken away first, so that nothing looks for assets through it while the bundles are being
    // destroyed.
    AssetSource::Use(nullptr);
    // BundleData is never deleted, so this assignment is what frees the loaded bundles.
    BundleData::Get() = {};
    BundleStructure::Reload();
    OnBundleComplete.Clear();
    OnBundleErrorHappen.Clear();
    OnErrorHappen.Clear();
    OnBundleProgressChange.Clear();
    OnBeforeDownload.Clear();
    OnGetUpgradeResult.Clear();
    // These four share one type, so a loop can clear them.
    for (Event<>* event :
        { &OnHotUpgradeStart, &OnHotUpgradeComplete, &OnForceUpgradeStart, &OnForceUpgradeComplete })
        event->Clear();
}
