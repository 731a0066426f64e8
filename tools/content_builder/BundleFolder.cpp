#include "BundleFolder.h"

#include "Animations.h"
#include "Clips.h"
#include "Mistake.h"
#include "Parallel.h"
#include "Sheet.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/BundleWriter.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace {
constexpr const char* ItemFolder = "content/items";
constexpr const char* RoomFolder = "content/rooms";
constexpr const char* LessonFile = "content/lessons.json";

// The members of components that name assets.
const std::map<std::string, AssetType> AssetMembers { { "sprite", AssetType::Sprite },
    { "font", AssetType::Font }, { "clip", AssetType::Clip }, { "clips", AssetType::Clip } };

void FindNodes(const Json& node, const std::string& parent, std::vector<std::string>& paths)
{
    const std::string path = parent + "/" + node.value("name", "");
    paths.push_back(path);
    if (const auto children = node.find("children"); children != node.end())
        for (const Json& child : *children)
            FindNodes(child, path, paths);
}

// Collects the assets that a template names.
void FindUses(const Json& json, const SourceJson& file, const Templates& templates,
    std::vector<BundleFolder::Use>& uses)
{
    for (const auto& [member, value] : json.items()) {
        const auto type = AssetMembers.find(member);
        if (type == AssetMembers.end()) {
            if (value.is_structured())
                FindUses(value, file, templates, uses);
            continue;
        }
        for (const Json& name : value.is_array() ? value : Json::array({ value }))
            if (name.is_string() && name != "") {
                const SourceJson& source = templates.SourceOf(name.dump(), file);
                uses.push_back({ source.File(), source.LineOfText(name.dump()), type->second, name });
            }
    }
}
}

BundleFolder::BundleFolder(fs::path bundleFolder, std::string bundleName, const Workshop& tools)
    : folder(std::move(bundleFolder))
    , name(std::move(bundleName))
    , workshop(tools)
{
}

BundleFolder::BundleFolder(
    const RoomContent& wholeRoom, const RoomContent::Bundle& part, const Workshop& tools)
    : name(part.name)
    , workshop(tools)
    , isPacked(wholeRoom.isPacked)
    , room(&wholeRoom)
    , partOfRoom(&part)
{
}

void BundleFolder::Make()
{
    BundleWriter bundleWriter { name };
    writer = &bundleWriter;
    if (fs::exists(folder / "bundle.json")) {
        const SourceJson file { folder / "bundle.json" };
        ForPart(file, JsonPath(), [&] {
            const Json& settings = file.Value();
            isPacked = settings.value("packed", true);
            language = settings.value("language", "");
            itemPart = settings.value("items", "");
            roomPart = settings.value("rooms", "");
            lessonPart = settings.value("lessons", "");
        });
    }
    if (room)
        AddRoom();
    else
        AddFolder();
    bytes = bundleWriter.Bytes();
    writer = nullptr;
}

void BundleFolder::AddRoom()
{
    const std::string& file = room->file->File();
    for (const auto& [atlas, pictures] : partOfRoom->atlases) {
        for (const NamedDrawing& picture : pictures)
            Add(picture.name + ".png", AssetType::Sprite, file, {});
        AddAtlas(atlas, pictures);
    }
    for (const Json& tree : partOfRoom->templates) {
        FindUses(tree, *room->file, workshop.templates, uses);
        Add(tree["name"].get<std::string>() + ".json", AssetType::Template, file,
            { BundleWriter::Pack(tree.dump()) });
    }
    uses.push_back({ file, 0, AssetType::Audio, room->record["music"] });
}

void BundleFolder::AddFolder()
{
    AddSprites();
    AddTemplates();
    AddClips();
    AddAnimations();
    AddSounds();
    AddFonts();
    AddWords();
    AddFiles("texts", AssetType::Text);
    AddFiles("data", AssetType::Data);
}

void BundleFolder::AddSprites()
{
    const std::string shortName = name.substr(name.rfind('/') + 1);
    std::map<std::string, std::vector<NamedDrawing>> drawings; // by atlas
    for (const fs::path& file : FilesIn("sprites")) {
        const fs::path subfolder = file.parent_path().lexically_relative(folder / "sprites");
        std::vector<NamedDrawing>& atlas
            = drawings[subfolder == "." ? shortName + "_atlas" : subfolder.string()];
        const std::size_t known = atlas.size();
        if (file.extension() == ".svg")
            atlas.push_back({ file.stem().string(), workshop.art.ComposeFile(file) });
        else
            ReadRecipes(SourceJson(file), atlas);
        for (std::size_t i = known; i < atlas.size(); ++i)
            Add(atlas[i].name + ".png", AssetType::Sprite, file.string(), {});
    }
    if (!language.empty() && fs::exists(folder.parent_path() / "painted_words.json"))
        PaintWords(drawings[shortName + "_atlas"]);
    if (itemPart == "pictures")
        for (const auto& [sprite, recipe, file, place] : workshop.items.Pictures()) {
            ForPart(*file, place, [&] {
                drawings["items"].push_back({ sprite, workshop.art.Compose(recipe) });
            });
            Add(sprite + ".png", AssetType::Sprite, file->File(), {});
        }
    if (roomPart == "pictures")
        for (const RoomContent& other : workshop.rooms) {
            for (const NamedDrawing& picture : other.pictures) {
                drawings[shortName + "_atlas"].push_back(picture);
                Add(picture.name + ".png", AssetType::Sprite, other.file->File(), {});
            }
        }
    for (const auto& [atlas, pictures] : drawings)
        AddAtlas(atlas, pictures);
}

void BundleFolder::ReadRecipes(const SourceJson& file, std::vector<NamedDrawing>& drawings) const
{
    for (const auto& [sprite, recipe] : file.Value().items()) {
        try {
            // A list is a row of pictures: "bread": ["wheat", "toast"] makes bread1 and bread2.
            if (!recipe.is_array())
                drawings.push_back({ sprite, workshop.art.Compose(recipe) });
            for (std::size_t i = 0; recipe.is_array() && i < recipe.size(); ++i)
                drawings.push_back({ sprite + std::to_string(i + 1), workshop.art.Compose(recipe[i]) });
        } catch (const Mistake&) {
            throw;
        } catch (const std::exception& e) {
            file.Fail(JsonPath() / sprite, sprite + ": " + e.what());
        }
    }
}

// "c_levelup" makes c_levelup_english in the bundle of English, c_levelup_thai in that of Thai …
void BundleFolder::PaintWords(std::vector<NamedDrawing>& drawings)
{
    constexpr float Top = 15, Baseline = 130, Bottom = 167; // where art/gold_words.svg has room for letters
    const SourceJson file { folder.parent_path() / "painted_words.json" };
    const SourceJson fonts { folder / "fonts.json" };
    std::string font;
    ForPart(fonts, JsonPath(), [&] { font = workshop.fonts.FamiliesOf(fonts.Value().front()); });
    for (const auto& [sprite, recipe] : file.Value().items()) {
        Json own = recipe;
        own["words"] = workshop.words.TextOf(language, recipe.at("words"));
        own["font"] = font;
        own["direction"] = language == "Arabic" ? "rtl" : "ltr";
        const Fonts::Extents size = workshop.fonts.Measure(own["words"], font);
        const float letters = std::min({ recipe.at("letters").get<float>(),
            recipe.at("room").get<float>() / size.width, (Bottom - Top) / (size.above + size.below) });
        own["letters"] = letters;
        own["baseline"]
            = std::min(std::max(Baseline, Top + size.above * letters), Bottom - size.below * letters);
        drawings.push_back({ sprite + "_" + Strings::ToLower(language), workshop.art.Compose(own) });
        Add(drawings.back().name + ".png", AssetType::Sprite, file.File(), {});
    }
}

void BundleFolder::AddAtlas(const std::string& atlas, const std::vector<NamedDrawing>& drawings)
{
    if (!workshop.preview.empty())
        SaveSheet(drawings, workshop.preview / (atlas + ".png"));
    std::string inputs;
    for (const auto& [sprite, drawing] : drawings)
        inputs += fmt::format("\n{} {} {} {}", sprite, drawing.width, drawing.height, drawing.svg);
    for (bool isLow : { false, true }) {
        atlases.push_back(atlas + (isLow ? "_low" : ""));
        Add(atlases.back() + ".atlas", AssetType::Atlas, folder.string(),
            workshop.cache.Get((isLow ? "low atlas" : "atlas") + inputs,
                [&] { return MakeAtlas(drawings, isLow, workshop.cache); }));
    }
}

void BundleFolder::AddTemplates()
{
    for (const fs::path& path : FilesIn("templates")) {
        const SourceJson file { path };
        const Json whole = workshop.templates.Expand(file);
        FindUses(whole, file, workshop.templates, uses);
        FindNodes(whole, "", nodePaths);
        Add(path.filename().string(), AssetType::Template, path.string(),
            { BundleWriter::Pack(whole.dump()) });
    }
}

void BundleFolder::AddClips()
{
    for (const fs::path& path : FilesIn("clips"))
        Add(path.filename().string(), AssetType::Clip, path.string(),
            { BundleWriter::Pack(RecordText(ReadClip(SourceJson(path)))) });
}

void BundleFolder::AddAnimations()
{
    std::vector<SourceJson> files;
    for (const fs::path& path : FilesIn("animations"))
        files.emplace_back(path);
    if (files.empty())
        return;
    for (const auto& [table, text] : Animations(files).Tables())
        Add(table + ".json", AssetType::Text, (folder / "animations").string(), { BundleWriter::Pack(text) });
}

void BundleFolder::AddSounds()
{
    std::vector<SourceJson> files;
    for (const fs::path& path : FilesIn("sounds"))
        files.emplace_back(path);
    std::vector<std::pair<const SourceJson*, std::string>> sounds;
    for (const SourceJson& file : files)
        for (const auto& [sound, description] : file.Value().items())
            sounds.emplace_back(&file, sound);

    std::vector<std::string> made(sounds.size());
    const std::vector<std::string> errors = RunParallel(
        sounds.size(), [&](std::size_t i) { made[i] = MakeSound(*sounds[i].first, sounds[i].second); });
    if (!errors.empty())
        throw Mistake(fmt::format("{}", fmt::join(errors, "\n")));
    for (std::size_t i = 0; i < sounds.size(); ++i) {
        const auto& [file, sound] = sounds[i];
        if (!workshop.preview.empty())
            WriteFile(workshop.preview / (sound + ".ogg"), made[i]);
        Add(sound + ".ogg", AssetType::Audio, file->File(), { BundleWriter::Pack(made[i]) });
    }
}

std::string BundleFolder::MakeSound(const SourceJson& file, const std::string& sound) const
{
    // Music may be coarser than what is short and clear.
    constexpr float MusicQuality = 0.1f, SoundQuality = 0.35f;
    const Json& description = file.Value()[sound];
    try {
        return workshop.soundCache.Get(workshop.synthesizer.IngredientsOf(description), [&] {
            const float quality = description.value("loops", false) ? MusicQuality : SoundQuality;
            return Cache::Parts { workshop.synthesizer.Play(description).ToOgg(quality) };
        })[0];
    } catch (const std::exception& e) {
        file.Fail(JsonPath() / sound, sound + ": " + e.what());
    }
}

void BundleFolder::AddFonts()
{
    const fs::path path = folder / "fonts.json";
    if (!fs::exists(path))
        return;
    const SourceJson file { path };
    for (const auto& [font, original] : file.Value().items()) {
        try {
            const Json recipe = WithFirstLetters(original);
            Add(font + ".font", AssetType::Font, path.string(),
                workshop.cache.Get("font" + recipe.dump(), [&] { return workshop.fonts.Make(recipe); }));
        } catch (const std::exception& e) {
            file.Fail(JsonPath() / font, font + ": " + e.what());
        }
    }
}

// The first screens have few words, in all languages: "letters": "first words" are those that they need.
Json BundleFolder::WithFirstLetters(Json font) const
{
    for (Json& part : font)
        if (part.is_object() && part.value("letters", "") == "first words")
            part["letters"] = workshop.words.LettersOf(SourceJson(folder / "words.json").Value());
    return font;
}

void BundleFolder::AddWords()
{
    if (!language.empty())
        Add(language + ".json", AssetType::Text, folder.string(),
            { BundleWriter::Pack(workshop.words.TableOf(language).dump()) });
}

void BundleFolder::AddFiles(const char* subfolder, AssetType type)
{
    for (const fs::path& path : FilesIn(subfolder)) {
        std::string text;
        if (path.extension() != ".json")
            text = ReadFile(path);
        else {
            const SourceJson file { path };
            ForPart(file, JsonPath(), [&] { text = workshop.items.Resolve(file.Value()).dump(); });
        }
        Add(path.lexically_relative(folder / subfolder).string(), type, path.string(),
            { BundleWriter::Pack(text) });
    }
    if (type == AssetType::Text && itemPart == "tables")
        for (const auto& [table, json] : workshop.playTables)
            Add(table + ".json", type, ItemFolder, { BundleWriter::Pack(json.dump()) });
    if (type == AssetType::Text && lessonPart == "table")
        Add("NewFtueData.json", type, LessonFile, { BundleWriter::Pack(workshop.lessons.Table().dump()) });
    if (type == AssetType::Text && roomPart == "catalogue") {
        Json records = Json::array();
        for (const RoomContent& other : workshop.rooms)
            records.push_back(other.record);
        Add("RoomSetting.json", type, RoomFolder,
            { BundleWriter::Pack(Json { { "rooms", records } }.dump()) });
    }
}

void BundleFolder::Add(const std::string& path, AssetType type, const std::string& file,
    const std::vector<std::string>& packedParts)
{
    const std::string key = BundleFile::KeyOf(path);
    const auto [other, isNew] = assets.try_emplace(key, Origin { type, file });
    if (!isNew)
        throw Mistake(file, 0, fmt::format("the name \"{}\" is taken by {}", key, other->second.file));
    writer->Add(path, type, packedParts);
}

std::vector<fs::path> BundleFolder::FilesIn(const char* subfolder) const
{
    std::vector<fs::path> files;
    if (fs::exists(folder / subfolder))
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder / subfolder))
            if (entry.is_regular_file() && entry.path().filename().string()[0] != '.')
                files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

bool BundleFolder::HasNode(const std::string& path) const
{
    return std::ranges::any_of(
        nodePaths, [end = "/" + path](const std::string& node) { return node.ends_with(end); });
}
