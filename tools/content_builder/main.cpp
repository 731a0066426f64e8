#include "Bitmap.h"
#include "BundleFolder.h"
#include "Mistake.h"
#include "OtherRules.h"
#include "Parallel.h"
#include "PictureVersion.h"
#include "PlayTables.h"
#include "Prices.h"
#include "Release.h"
#include "SoundVersion.h"

#include <fmt/format.h>

namespace fs = std::filesystem;

namespace {
constexpr std::string_view Help = R"(content_builder [--remote] [--preview DIR] [--project DIR] [--output DIR]
content_builder --missing [LANGUAGE]
Turns the project's content/ into what the game loads, at build/release/content or the folder given.
  --remote  leaves out the bundles that are not packed with the game and puts them, for tools/local_services,
            into the folder content_server beside the output
  --preview  also writes what has been made for you to see and hear: a picture of all pictures of each
            bundle with their names, each room in each style, and the sounds
  --missing  only prints what has no translation yet, as a file of words to be filled in; without a language,
            how much each of them lacks
)";

struct Options {
    fs::path project = ".", output, preview;
    std::string missing;
    bool isRemote = false, isOnlyTelling = false;
};

// One for all copies of the project, as each picture and sound is the same in all of them.
fs::path CacheFolder()
{
    if (const char* folder = std::getenv("XDG_CACHE_HOME"); folder && *folder)
        return fs::path(folder) / "merge-home";
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : "/tmp") / ".cache/merge-home";
}

Workshop OpenWorkshop(const Options& options)
{
    const fs::path content = options.project / "content", packages = options.project / "node_modules";
    const fs::path cache = CacheFolder();
    ItemCatalogue items { content / "items/chains" };
    std::map<std::string, Json> playTables = MakePlayTables(content / "items", items);
    Lessons lessons { content / "lessons.json", items };
    return { Art(content / "art", packages / "@iconify-json/noto/icons.json"), Templates(content / "pieces"),
        Fonts({ packages / "@expo-google-fonts", "/usr/share/fonts" }),
        Synthesizer(SourceJson(content / "instruments.json").Value()), std::move(items), std::move(lessons),
        std::move(playTables), {}, {}, Cache(cache, PictureVersion), Cache(cache, SoundVersion),
        options.preview };
}

std::vector<BundleFolder> FindBundles(const fs::path& folder, const Workshop& workshop)
{
    std::vector<BundleFolder> bundles;
    std::vector<fs::path> folders;
    for (const fs::directory_entry& group : fs::directory_iterator(folder))
        for (const fs::directory_entry& bundle : fs::directory_iterator(group))
            if (bundle.is_directory())
                folders.push_back(bundle);
    std::sort(folders.begin(), folders.end());
    for (const fs::path& path : folders)
        bundles.emplace_back(path, path.lexically_relative(folder).string(), workshop);
    for (const RoomContent& room : workshop.rooms)
        for (const RoomContent::Bundle& part : room.bundles)
            bundles.emplace_back(room, part, workshop);
    return bundles;
}

// Each room as a whole, before and in each of its styles. Other pictures may show it, too: the story's do.
void DrawRooms(Workshop& workshop)
{
    for (const RoomContent& room : workshop.rooms)
        for (const auto& [look, scene] : room.scenes) {
            const std::string name = fmt::format("{}_{}", fs::path(room.file->File()).stem().string(), look);
            workshop.art.AddLike(name, { { "scene", scene }, { "view", { 0, 0, 1440, 2340 } } });
            if (workshop.preview.empty())
                continue;
            const Drawing drawing = workshop.art.Compose({ { "like", { name } }, { "size", 720 } });
            Bitmap::FromSvg(drawing.svg, static_cast<int>(drawing.width), static_cast<int>(drawing.height))
                .SavePng(workshop.preview / (name + ".png"));
        }
}

void TellMissing(const Words& words)
{
    for (const std::string& language : words.Languages())
        if (const int count = words.CountMissing(language); count > 0)
            fmt::print("{0} lacks {1} texts: see content_builder --missing {0}\n", language, count);
}

void Build(const Options& options)
{
    const fs::path& project = options.project;
    if (!options.preview.empty())
        fs::create_directories(options.preview);
    Workshop workshop = OpenWorkshop(options);
    for (const char* font : { "Fredoka_700Bold.ttf", "MPLUSRounded1c_800ExtraBold.ttf",
             "BalooBhaijaan2_700Bold.ttf", "Mitr_600SemiBold.ttf", "Jua_400Regular.ttf" })
        workshop.fonts.UseForDrawing(font);
    workshop.rooms = ReadRooms(project / "content/rooms", workshop.art, workshop.templates);
    workshop.words = Words(project / "content/bundles", workshop.items, workshop.lessons, workshop.rooms);
    if (options.isOnlyTelling)
        return options.missing.empty() ? TellMissing(workshop.words)
                                       : fmt::print("{}", workshop.words.ListMissing(options.missing));
    CheckPrices(project / "content");
    DrawRooms(workshop);

    std::vector<BundleFolder> bundles = FindBundles(project / "content/bundles", workshop);
    bundles.emplace_back(project / "content/start", "start", workshop);
    const std::vector<std::string> errors
        = RunParallel(bundles.size(), [&](std::size_t i) { bundles[i].Make(); });
    if (!errors.empty())
        throw Mistake(fmt::format("{}", fmt::join(errors, "\n")));

    const BundleFolder start = std::move(bundles.back());
    bundles.pop_back();
    workshop.lessons.Check(bundles);
    Release release { project / "content",
        options.output.empty() ? project / "build/release/content" : options.output };
    release.WriteStart(start);
    release.WriteFirstWords(workshop.words);
    release.WriteBundles(bundles, options.isRemote);
    if (const auto chains = workshop.playTables.find("ChainSettingData"); chains != workshop.playTables.end())
        release.WriteSettings(MakeRemoteSettings(
            SourceJson(project / "content/items/producers.json"), workshop.items, chains->second));
    release.RemoveOthers();
    workshop.cache.RemoveOld();
    TellMissing(workshop.words);
}
}

int main(int argc, char** argv)
{
    Options options;
    const std::map<std::string, fs::path*> folders { { "--project", &options.project },
        { "--output", &options.output }, { "--preview", &options.preview } };
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument == "--remote")
            options.isRemote = true;
        else if (argument == "--missing") {
            options.isOnlyTelling = true;
            options.missing = i + 1 < argc ? argv[++i] : "";
        } else if (folders.contains(argument) && i + 1 < argc)
            *folders.at(argument) = argv[++i];
        else {
            fmt::print(stderr, "{}", Help);
            return argument == "--help" ? 0 : 2;
        }
    }
    try {
        Build(options);
    } catch (const std::exception& e) {
        fmt::print(stderr, "{}\n", e.what());
        return 1;
    }
}
