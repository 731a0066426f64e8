#include "shell/PackedContent.h"

#include "engine/core/Log.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFile.h"

#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace {
// Texts and the manifest lie beside the bundles.
bool MayBeBundle(const fs::directory_entry& file)
{
    return file.is_regular_file() && file.path().extension() != ".json"
        && file.path().filename() != "Android";
}

// In their full form; the small one has "_low" behind its name.
void LoadAtlases(BundleFile& bundle)
{
    for (const BundleFile::Entry& entry : bundle.Entries())
        if (entry.type == AssetType::Atlas && !entry.name.ends_with("_low"))
            bundle.Load<SpriteAtlas>(entry.path);
}
}

PackedContent::PackedContent() = default;
PackedContent::~PackedContent() = default;

PackedContent& PackedContent::Open(const std::string& contentFolder)
{
    // Its assets may be in use until the very end of the program.
    static PackedContent& content = *new PackedContent;
    content.bundles.clear();
    std::error_code ignored;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(contentFolder, ignored)) {
        if (!MayBeBundle(file))
            continue;
        std::string error;
        if (std::unique_ptr<BundleFile> bundle = BundleFile::Open(file.path(), error))
            content.bundles.push_back(std::move(bundle));
        else
            Log::Error("{}", error);
    }
    Use(&content);
    return content;
}

std::vector<std::string> PackedContent::TemplateNames() const
{
    std::vector<std::string> names;
    for (const auto& bundle : bundles)
        for (const BundleFile::Entry& entry : bundle->Entries())
            if (entry.type == AssetType::Template)
                names.push_back(entry.name);
    std::sort(names.begin(), names.end());
    return names;
}

template <class T> T* PackedContent::Find(std::string_view name)
{
    for (const auto& bundle : bundles)
        if (T* found = bundle->Load<T>(name))
            return found;
    return nullptr;
}

Sprite* PackedContent::FindSprite(std::string_view name)
{
    for (const auto& bundle : bundles) {
        if (!bundle->Has(name, AssetType::Sprite))
            continue;
        // Pictures are most of what there is to load, so they wait until one of them is needed.
        if (!bundle->Load<Sprite>(name))
            LoadAtlases(*bundle);
        if (Sprite* found = bundle->Load<Sprite>(name))
            return found;
    }
    return nullptr;
}
Font* PackedContent::FindFont(std::string_view name)
{
    return Find<Font>(name);
}
AnimationClip* PackedContent::FindClip(std::string_view name)
{
    return Find<AnimationClip>(name);
}
AudioClip* PackedContent::FindAudio(std::string_view name)
{
    return Find<AudioClip>(name);
}
Template* PackedContent::FindTemplate(std::string_view name)
{
    return Find<Template>(name);
}
