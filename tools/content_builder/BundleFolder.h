#pragma once

#include "Atlas.h"
#include "Cache.h"
#include "Fonts.h"
#include "ItemCatalogue.h"
#include "Lessons.h"
#include "Rooms.h"
#include "Templates.h"
#include "Words.h"
#include "engine/files/BundleFile.h"
#include "sound/Synthesizer.h"

#include <map>
#include <string>
#include <vector>

// What all bundles are made with.
struct Workshop {
    Art art;
    Templates templates;
    Fonts fonts;
    Synthesizer synthesizer;
    ItemCatalogue items;
    Lessons lessons;
    std::map<std::string, Json> playTables;
    std::vector<RoomContent> rooms;
    Words words;
    Cache cache, soundCache;
    std::filesystem::path preview; // where to show pictures and sounds to their makers; empty: nowhere
};

// One folder of the content, made into one bundle. What lies where decides what it is:
//     sprites/    *.svg, and *.json with recipes; a subfolder is an atlas of its own, by its name
//     templates/  *.json                               clips/      *.json
//     animations/ *.json with animations of the UI, for one bundle only
//     sounds/     *.json with descriptions              texts/      as they are   data/   as they are
//     words/      *.json with the texts of a language: see Words
//     fonts.json  lists of font files
//     bundle.json { "packed": false }: not with the game; "language": whose words it has;
//                 "items": "pictures" or "tables": what it takes from content/items
//                 "rooms": "pictures" or "catalogue": what it takes from content/rooms
//                 "lessons": "table": it has content/lessons.json
// Bundles of languages also have the words of painted_words.json, which lies beside them.
// The bundles of rooms have no folders: they are made of content/rooms.
class BundleFolder {
public:
    // A name that one of its assets uses, and where it says so.
    struct Use {
        std::string file;
        int line = 0;
        AssetType type = AssetType::Sprite;
        std::string name;
    };

    BundleFolder(std::filesystem::path folder, std::string name, const Workshop& workshop);
    BundleFolder(const RoomContent& room, const RoomContent::Bundle& part, const Workshop& workshop);
    void Make(); // a Mistake tells what is wrong with its files

    const std::string& Name() const { return name; }
    const std::string& Bytes() const { return bytes; }
    bool IsPacked() const { return isPacked; }
    const std::vector<std::string>& Atlases() const { return atlases; }
    const std::vector<Use>& Uses() const { return uses; }
    // The assets by their keys, with the type and the file that each comes from.
    struct Origin {
        AssetType type;
        std::string file;
    };
    const std::map<std::string, Origin>& Assets() const { return assets; }
    // Whether one of its templates has an object whose path ends like this.
    bool HasNode(const std::string& path) const;

private:
    void AddRoom();
    void AddFolder();
    void AddSprites();
    void ReadRecipes(const SourceJson& file, std::vector<NamedDrawing>& drawings) const;
    void PaintWords(std::vector<NamedDrawing>& drawings);
    void AddAtlas(const std::string& atlas, const std::vector<NamedDrawing>& drawings);
    void AddTemplates();
    void AddClips();
    void AddAnimations();
    void AddSounds();
    std::string MakeSound(const SourceJson& file, const std::string& sound) const;
    void AddFonts();
    Json WithFirstLetters(Json font) const;
    void AddWords();
    void AddFiles(const char* subfolder, AssetType type);
    void Add(const std::string& path, AssetType type, const std::string& file,
        const std::vector<std::string>& packedParts);
    std::vector<std::filesystem::path> FilesIn(const char* subfolder) const; // sorted; those below as well

    std::filesystem::path folder;
    std::string name;
    const Workshop& workshop;
    bool isPacked = true;
    std::string language, itemPart, roomPart, lessonPart; // as bundle.json says
    const RoomContent* room = nullptr; // that it is made of
    const RoomContent::Bundle* partOfRoom = nullptr;
    class BundleWriter* writer = nullptr;
    std::string bytes;
    std::vector<std::string> atlases;
    std::vector<Use> uses;
    std::map<std::string, Origin> assets;
    std::vector<std::string> nodePaths;
};
