#pragma once

#include "engine/core/Json.h"
#include "engine/scene/Asset.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct AtlasTable;
class SpriteAtlas;

// What an asset of a bundle is. The numbers stand in the files.
enum class AssetType {
    Template = 1,
    Text = 2,
    Sprite = 3, // only listed: its picture lies in one of the bundle's atlases
    Atlas = 4,
    Font = 5,
    Clip = 6,
    Audio = 7,
    Data = 8,
};

// The file in which content comes: a short header, a list of the assets, then the assets themselves, each
// made of one or more parts that are packed on their own and, all but pictures, checked. It makes the assets when
// they are first asked for and owns them: once it is gone, every Ref to them reads as null.
class BundleFile {
public:
    struct Part {
        std::uint64_t offset = 0; // from the end of the list
        std::uint64_t size = 0;
        JSON_FIELDS(Part, offset, size)
    };
    struct Entry {
        std::string path; // in lower case, such as "ui/ui_common/button_green.png"
        std::string name; // the file name without extension, as it was written
        AssetType type = AssetType::Data;
        std::vector<Part> parts;
        std::string Key() const { return KeyOf(path); }
        JSON_FIELDS(Entry, path, name, type, parts)
    };

    // Null, with the reason in `error`, for a file that is missing, cut short, altered or no bundle at all.
    static std::unique_ptr<BundleFile> Open(const std::string& file, std::string& error);
    ~BundleFile();

    // The name by which an asset is found: the path's file name without folder and extension, in lower case.
    static std::string KeyOf(std::string_view path);

    const std::vector<Entry>& Entries() const { return entries; }
    bool Has(std::string_view name, AssetType type) const;

    // An asset by its key or its whole path, in any case. Null when there is none of that name and type, and,
    // with a logged line, when it cannot be read. A sprite is only found when an atlas that holds it has been
    // loaded. T is one of Template, TextAsset, Sprite, SpriteAtlas, Font, AnimationClip and AudioClip.
    template <class T> T* Load(std::string_view name);
    // The same for an asset of any type.
    Asset* LoadAny(std::string_view name);
    // Makes templates anew from now on, because sprites that they show have gone. Those in use stay.
    void RemakeTemplates();
    // The bytes of an asset of type Data, Text, Template, Clip or Audio.
    std::optional<std::string> ReadBytes(std::string_view name);

    // Does ahead of time what takes longest: unpacks the fonts, parses the templates and reads the tables of those
    // atlases that will be loaded. This one call may be made from another thread, before anything is loaded.
    void Prepare(const std::function<bool(const Entry& atlas)>& willLoad);

private:
    class Source;
    class FontFile;
    BundleFile();
    // These throw std::runtime_error for what is damaged.
    void ReadList(const std::string& file);
    std::unique_ptr<Asset> MakeAsset(const Entry& entry);
    std::vector<std::shared_ptr<FontFile>> UnpackFont(const Entry& entry) const;
    std::unique_ptr<const AtlasTable> ReadTable(const Entry& atlas) const;
    std::unique_ptr<const Json> ReadTemplate(const Entry& entry) const;
    // Reads it as it is packed, on any thread, even when the bundle has gone.
    std::function<std::string()> ReaderOf(const Part& part) const;
    std::vector<std::uint8_t> ReadPart(const Entry& entry, std::size_t index) const;
    std::string ReadText(const Entry& entry) const;

    const Entry* Find(std::string_view name, AssetType type) const;
    Asset* LoadAsset(std::string_view name, AssetType type);
    Sprite* FindSprite(std::string_view key) const;

    std::string fileName;
    std::shared_ptr<const Source> source;
    std::uint64_t dataStart = 0;
    std::vector<Entry> entries;
    std::multimap<std::string, const Entry*, std::less<>> entriesByName; // by path and by key
    std::map<const Entry*, std::unique_ptr<Asset>> assets;
    std::vector<std::unique_ptr<Asset>> oldTemplates;
    // What has been prepared and not been asked for.
    std::map<const Entry*, std::vector<std::shared_ptr<FontFile>>> unpackedFonts;
    std::map<const Entry*, std::unique_ptr<const AtlasTable>> atlasTables;
    std::map<const Entry*, std::unique_ptr<const Json>> parsedTemplates;
    std::vector<std::shared_ptr<FontFile>> fontFiles; // of the fonts that have been made
};
