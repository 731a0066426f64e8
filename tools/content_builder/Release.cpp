#include "Release.h"

#include "Mistake.h"
#include "engine/core/JsonRecords.h"
#include "framework/bundles/BundleManifest.h"
#include "framework/bundles/BundleStructure.h"

#include <set>

namespace fs = std::filesystem;

namespace {
const char* KindOf(AssetType type)
{
    return type == AssetType::Font ? "font"
        : type == AssetType::Clip  ? "clip"
        : type == AssetType::Audio ? "sound"
                                   : "sprite";
}

// Which bundle has an asset of that name and type.
using Homes = std::map<std::pair<std::string, AssetType>, std::string>;

Homes FindHomes(const std::vector<BundleFolder>& bundles)
{
    Homes homes;
    std::map<std::string, std::string> files;
    std::string mistakes;
    for (const BundleFolder& bundle : bundles)
        for (const auto& [key, origin] : bundle.Assets()) {
            homes[{ key, origin.type }] = bundle.Name();
            const auto [other, isNew] = files.try_emplace(key, origin.file);
            if (!isNew)
                mistakes
                    += fmt::format("{}: the name \"{}\" is taken by {}\n", origin.file, key, other->second);
        }
    if (!mistakes.empty())
        throw Mistake(mistakes.substr(0, mistakes.size() - 1));
    return homes;
}

// The other bundles whose assets this one uses.
std::vector<std::string> DependenciesOf(const BundleFolder& bundle, const Homes& homes, std::string& mistakes)
{
    std::set<std::string> names;
    for (const BundleFolder::Use& use : bundle.Uses()) {
        const auto home = homes.find({ BundleFile::KeyOf(use.name), use.type });
        if (home == homes.end())
            mistakes += Mistake(
                use.file, use.line, fmt::format("there is no {} \"{}\"\n", KindOf(use.type), use.name))
                            .what();
        else if (home->second != bundle.Name())
            names.insert(home->second);
    }
    return { names.begin(), names.end() };
}
}

Release::Release(fs::path content, fs::path outputFolder)
    : contentFolder(std::move(content))
    , output(std::move(outputFolder))
    , server(output.parent_path() / "content_server")
{
}

void Release::WriteStart(const BundleFolder& start)
{
    std::string mistakes;
    DependenciesOf(start, FindHomes({ start }), mistakes);
    if (!mistakes.empty())
        throw Mistake(mistakes + "The first screen comes before all bundles: it can only use what is in "
            + (contentFolder / "start").string());
    Write(output / "start", start.Bytes());

    const fs::path texts = contentFolder / "resources";
    if (!fs::exists(texts))
        return;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(texts))
        if (entry.path().extension() == ".json")
            Write(output / "resources" / entry.path().lexically_relative(texts),
                SourceJson(entry.path()).Value().dump());
}

void Release::WriteFirstWords(const Words& words)
{
    for (const std::string& language : words.Languages())
        Write(output / "resources/Language" / ("Local_" + language + ".json"),
            words.TableOf(language, SourceJson(contentFolder / "start/words.json").Value()).dump());
}

void Release::WriteBundles(const std::vector<BundleFolder>& bundles, bool isRemote)
{
    const Homes homes = FindHomes(bundles);
    BundleStructure catalogue;
    from_json(SourceJson(contentFolder / "catalogue.json").Value(), catalogue);
    BundleManifest manifest;
    std::string mistakes;
    for (const BundleFolder& bundle : bundles) {
        const bool isLocal = bundle.IsPacked() || !isRemote;
        BundleStructure::Bundle& entry = catalogue.Bunldes.emplace_back();
        entry.name = bundle.Name();
        entry.fileSize = bundle.Bytes().size();
        entry.local = isLocal;
        for (const std::string& atlas : bundle.Atlases())
            entry.atlas.push_back({ atlas });
        manifest.bundles.push_back({ bundle.Name(), BundleManifest::HashOf(bundle.Bytes()),
            DependenciesOf(bundle, homes, mistakes) });
    }
    if (!mistakes.empty())
        throw Mistake(mistakes.substr(0, mistakes.size() - 1));

    for (const BundleFolder& bundle : bundles) {
        const fs::path file = catalogue.PackageName(bundle.Name());
        if (isRemote)
            Write(server / file, bundle.Bytes());
        if (bundle.IsPacked() || !isRemote)
            Write(output / "bundles" / file, bundle.Bytes());
    }
    Write(output / "bundles" / BundleManifest::FileName, RecordText(manifest));
    Write(output / "resources/BundleStructure.json", RecordText(catalogue));
    if (isRemote) {
        Write(server / BundleManifest::FileName, RecordText(manifest));
        Write(server / "BundleStructure.json", RecordText(catalogue));
    }
}

void Release::WriteSettings(const std::map<std::string, Json>& settings)
{
    for (const auto& [name, json] : settings)
        Write(server / "settings" / (name + ".json"), json.dump());
}

void Release::Write(const fs::path& file, std::string_view bytes)
{
    written.insert(file.lexically_normal());
    if (!fs::exists(file) || fs::file_size(file) != bytes.size() || ReadFile(file) != bytes)
        WriteFile(file, bytes);
}

void Release::RemoveOthers() const
{
    std::vector<fs::path> others;
    for (const fs::path& folder : { output, server })
        if (fs::exists(folder))
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
                if (entry.is_regular_file() && !written.contains(entry.path().lexically_normal()))
                    others.push_back(entry.path());
    for (const fs::path& file : others)
        fs::remove(file);
}
