#include "engine/core/JsonRecords.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "framework/bundles/BundleManifest.h"
#include "framework/bundles/BundleStructure.h"

#include <filesystem>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

namespace {
// A small project, and the builder run on it.
class ContentBuilderTest : public testing::Test {
protected:
    void SetUp() override
    {
        const fs::path packages = project / "node_modules";
        fs::create_directories(packages / "@iconify-json/noto");
        fs::create_directory_symlink(
            bin / "../../../node_modules/@expo-google-fonts", packages / "@expo-google-fonts");
        Files::Write(packages / "@iconify-json/noto/icons.json",
            R"({ "width": 8, "height": 8, "aliases": { "bagel": { "parent": "bread" } },
                "icons": { "bread": { "body": "<circle r=\"4\" cx=\"4\" cy=\"4\"/>" } } })");
        Write("catalogue.json", R"({ "Version": 3, "packageSuffix": ".b" })");
        Write("instruments.json", R"({ "bell": { "partials": [[1, 0.5, 0.05]] } })");
        Write("art/colors.json", R"({ "green": "#00FF00" })");
        Write("art/materials.xml", R"(<pattern id="dots"/>)");
        Write("art/rooms/lamp.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="60">
  <defs>${materials}</defs><rect width="30" height="60" fill="${color}"/></svg>)");
        Write("art/plain.svg",
            R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20" data-borders="4 0 4 0">
  <rect width="40" height="20" fill="${color:#FF0000}"/>
  <picture name="picture" x="10" y="0" width="20" height="20"/>
</svg>)");
        Write("pieces/Door.json",
            R"({ "name": "Door", "Image": { "sprite": "door" }, "children": [{ "name": "Knob" }] })");
        Write("bundles/ui/ui_a/sprites/all.json",
            R"({ "door": {}, "bread": ["bread", "bagel"], "lamp": { "picture": "lamp", "color": "green" } })");
        Write("bundles/ui/ui_b/templates/UIRoom.json",
            R"({ "name": "Room", "children": [{ "use": "Door" }] })");
        Write("start/texts/hello.txt", "hello");
    }
    ~ContentBuilderTest() override { fs::remove_all(project); }

    void Write(const std::string& file, std::string_view text) const
    {
        const fs::path path = project / "content" / file;
        fs::create_directories(path.parent_path());
        Files::Write(path, text);
    }
    // What it says; "" when all is well.
    std::string Build(const std::string& options = "") const
    {
        const fs::path log = project / "log";
        const std::string command = fmt::format("cd {} && {}/content_builder {} --output out 2> {}",
            project.string(), bin.string(), options, log.string());
        const int status = std::system(command.c_str());
        const std::string text = Files::Read(log).value_or("?");
        EXPECT_EQ(status == 0, text.empty()) << text;
        return text;
    }
    std::unique_ptr<BundleFile> Open(const std::string& file) const
    {
        std::string error;
        auto bundle = BundleFile::Open(project / "out" / file, error);
        EXPECT_TRUE(bundle) << error;
        return bundle;
    }
    std::map<std::string, std::string> WordsOf(const char* language) const
    {
        std::map<std::string, std::string> words;
        const auto bundle = Open(fmt::format("bundles/language/{}.b", language));
        const Json table = Json::parse(bundle->Load<TextAsset>(language)->Text());
        for (const Json& item : table.at("LocalizationItems"))
            words[item.at("Key")] = item.at("Value");
        return words;
    }
    template <class T> T ReadRecord(const std::string& file) const
    {
        T record;
        EXPECT_TRUE(ParseRecord(Files::Read(project / file).value_or(""), record)) << file;
        return record;
    }

    const fs::path bin = fs::canonical("/proc/self/exe").parent_path();
    const fs::path project = testing::TempDir() + "content_" + std::to_string(getpid());
};
}

TEST_F(ContentBuilderTest, MakesWhatTheGameLoads)
{
    ASSERT_EQ(Build(), "");
    const auto pictures = Open("bundles/ui/ui_a.b");
    ASSERT_TRUE(pictures->Load<SpriteAtlas>("ui_a_atlas"));
    EXPECT_EQ(pictures->Load<Sprite>("door")->Size(), (Vec2 { 40, 20 }));
    EXPECT_EQ(pictures->Load<Sprite>("door")->GetShape().borders.right, 4);
    EXPECT_TRUE(pictures->Load<Sprite>("bread2"));
    EXPECT_EQ(pictures->Load<Sprite>("lamp")->Size(), (Vec2 { 30, 60 }));
    EXPECT_EQ(Json::parse(*Open("bundles/ui/ui_b.b")->ReadBytes("uiroom")),
        Json::parse(R"({ "name": "Room", "children": [
            { "name": "Door", "Image": { "sprite": "door" }, "children": [{ "name": "Knob" }] }] })"));

    const auto catalogue = ReadRecord<BundleStructure>("out/resources/BundleStructure.json");
    EXPECT_EQ(catalogue.Version, 3);
    EXPECT_EQ(catalogue.Find("ui/ui_a")->fileSize, fs::file_size(project / "out/bundles/ui/ui_a.b"));
    EXPECT_EQ(catalogue.Find("ui/ui_a")->atlas.size(), 2u) << "in full and in its low form";
    const auto manifest = ReadRecord<BundleManifest>("out/bundles/Android");
    EXPECT_EQ(manifest.Find("ui/ui_b")->dependencies, std::vector<std::string> { "ui/ui_a" });
    EXPECT_EQ(manifest.Find("ui/ui_a")->hash,
        BundleManifest::HashOf(*Files::Read(project / "out/bundles/ui/ui_a.b")));
}

TEST_F(ContentBuilderTest, PutsDrawingsTogether)
{
    Write("art/bench.svg",
        R"(<svg width="40" height="20" data-pivot="0.5 0" viewBox="-20 -20 40 20"><path d="M0 0"/></svg>)");
    Write("bundles/ui/ui_a/sprites/garden.json",
        R"({ "garden": { "scene": [{ "frame": "bench", "at": [50, 100] },
                { "frame": "bench", "at": [90, 100], "scale": 2, "flip": true }] },
            "corner": { "scene": [{ "frame": "bench" }], "view": [0, 0, 30, 60], "size": [99, 30] },
            "framed": { "picture": { "scene": [{ "frame": "bench" }] } } })");
    ASSERT_EQ(Build(), "");
    const auto pictures = Open("bundles/ui/ui_a.b");
    ASSERT_TRUE(pictures->Load<SpriteAtlas>("ui_a_atlas"));
    EXPECT_EQ(pictures->Load<Sprite>("garden")->Size(), (Vec2 { 100, 40 })) << "x from 30, y from 60";
    EXPECT_EQ(pictures->Load<Sprite>("corner")->Size(), (Vec2 { 15, 30 }));
    EXPECT_EQ(pictures->Load<Sprite>("framed")->Size(), (Vec2 { 40, 20 }));
}

TEST_F(ContentBuilderTest, DrawsLargePicturesInPieces)
{
    Write("art/hill.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="80" height="200">
  <filter id="shade" x="0" width="2"><feOffset dx="20"/></filter>
  <rect width="40" height="200" filter="url(#shade)"/></svg>)svg");
    Write("bundles/ui/ui_a/sprites/hills.json",
        R"({ "hill": { "frame": "hill", "stretches": [30, 190] },
            "slope": { "scene": [{ "frame": "hill" }], "view": [40, 0, 40, 200], "margin": 40 },
            "cliff": { "scene": [{ "frame": "hill" }], "view": [40, 0, 40, 200], "margin": 20, "stretches": [30, 190] } })");
    ASSERT_EQ(Build(), "");
    const auto pictures = Open("bundles/ui/ui_a.b");
    ASSERT_TRUE(pictures->Load<SpriteAtlas>("ui_a_atlas"));
    const Sprite::Shape& hill = pictures->Load<Sprite>("hill")->GetShape();
    EXPECT_EQ(hill.size, (Vec2 { 80, 30 + 10 + 10 }));
    EXPECT_EQ((Vec2 { hill.borders.bottom, hill.borders.top }), (Vec2 { 10, 30 }));
    EXPECT_EQ(pictures->Load<Sprite>("slope")->GetShape().trimmed.width, 20)
        << "the shade of what lies outside";
    const Sprite::Shape& cliff = pictures->Load<Sprite>("cliff")->GetShape();
    EXPECT_EQ(cliff.size, (Vec2 { 40, 30 + 10 + 10 }));
    EXPECT_EQ((Vec2 { cliff.borders.bottom, cliff.borders.top }), (Vec2 { 10, 30 }));
}

TEST_F(ContentBuilderTest, MakesTheTablesOfUIAnimations)
{
    Write("bundles/datas/data/animations/a.json", R"({
        "windows": { "Shop": { "hide": "Leave", "parts": { "Panel": { "show": "Jump" } } } },
        "agiles": {
            "Jump": [{ "seconds": 0.2, "scale": [0, 1] }, { "seconds": 0.3, "move": { "target": true, "bend": [9, 0] } }],
            "Leave": { "seconds": 0.2, "restores": true, "scale": { "to": 0, "ease": "in" } } } })");
    ASSERT_EQ(Build(), "");
    const auto bundle = Open("bundles/datas/data.b");
    const auto read = [&](const char* table) { return Json::parse(*bundle->ReadBytes(table))["values"]; };
    const Json jump = read("agile")[0];
    EXPECT_EQ(jump["Name"], "Jump");
    EXPECT_EQ(jump["datas"][1]["name"], read("tweenerpos")[0]["id"]);
    EXPECT_EQ(read("tweenerpos")[0]["posType"], 1);
    const Json schema = read("windowschema")[0];
    EXPECT_EQ(schema["Hide"], "Leave");
    EXPECT_EQ(schema["ShowSubs"], Json::parse(R"([{ "objectId": "Panel", "agile": "Jump" }])"));
    // What restores is back at its start in the end.
    EXPECT_EQ(read("tweenerscale")[1]["curve"]["keys"].back()["value"], 0);
}

TEST_F(ContentBuilderTest, KnowsItemsByTheirNames)
{
    Write("items/chains/food.json",
        R"({ "Food": { "group": 4, "items": [["Dough", "bread"], ["Loaf", "bagel"]] } })");
    Write("bundles/datas/data/bundle.json", R"({ "items": "pictures" })");
    Write("bundles/datas/data/texts/shop.json",
        R"({ "best": "@Loaf", "chains": ["@chain Food"], "pack": { "@rewards": { "coins": 5, "Loaf": 2 } } })");
    ASSERT_EQ(Build(), "");
    EXPECT_EQ(Json::parse(*Open("bundles/datas/data.b")->ReadBytes("shop")), Json::parse(R"({
        "best": 401, "chains": [4], "pack": [{ "type": 5, "count": 5 }, { "type": 4, "count": 2, "mergeId": 401 }] })"));
    Write("bundles/datas/data/texts/shop.json", "{ \"best\": \"@Cake\" }");
    EXPECT_NE(Build().find("shop.json:1: there is no item \"Cake\""), std::string::npos);
}

class RoomContentTest : public ContentBuilderTest {
protected:
    RoomContentTest()
    {
        Write("art/home_button.svg", R"(<svg width="9" height="9"><picture width="9" height="9"/></svg>)");
        Write("bundles/ui/ui_a/bundle.json", R"({ "rooms": "catalogue" })");
        Write("bundles/ui/ui_b/bundle.json", R"({ "rooms": "pictures" })");
        Write("bundles/ui/ui_b/clips/Sway.json", R"({ "tracks": { "": { "x": "0:0 1:5" } } })");
    }
    // A room with one piece. `replaced` is put in place of a part of its text.
    void WriteHall(const std::string& part = "", const std::string& replaced = "") const
    {
        std::string text = R"({
  "id": 3, "name": "Hall", "styles": ["old", "new", "odd"],
  "pieces": [
    { "id": 7, "name": "Big lamp", "stars": 40, "layer": 2, "at": [700, 900], "frame": "lamp", "color": "green",
      "before": { "scale": 0.5 },
      "old": { "parts": [{ "frame": "plain", "at": [10, -20], "move": "Sway" }] },
      "new": { "frame": "plain" },
      "odd": { "shape": "round" } }
  ] })";
        Write("rooms/hall.json", text.replace(text.find(part), part.size(), replaced));
    }
};

TEST_F(RoomContentTest, HasAllThatTheGameNeeds)
{
    WriteHall();
    Write("bundles/ui/ui_b/sounds/y.json", R"({ "music_hall": { "instrument": "bell", "notes": "C4" } })");
    ASSERT_EQ(Build(), "");

    const Json room = Json::parse(*Open("bundles/ui/ui_a.b")->ReadBytes("roomsetting"))["rooms"][0];
    EXPECT_EQ(room["id"], 3);
    EXPECT_EQ(room["music"], "music_hall");
    const Json& lamp = room["furnitures"][0];
    EXPECT_EQ(lamp["goldLevel"], Json({ 40, 40, 40, 40, 40, 40, 40 }));
    EXPECT_EQ(lamp["iconDatas"][1]["view"]["resName"], "p_hall_big_lamp2");
    EXPECT_EQ(lamp["iconDatas"][1]["view"]["pos"], Json({ -20, 270, 0 })) << "from the middle of the room";

    const auto furniture = Open("bundles/room/room3.b"), before = Open("bundles/room/room3_initial.b");
    ASSERT_TRUE(furniture->Load<SpriteAtlas>("room3_atlas") && furniture->Load<SpriteAtlas>("room3_atlas_ui")
        && before->Load<SpriteAtlas>("room3_atlas_initial"));
    EXPECT_EQ(before->Load<Sprite>("p_hall_big_lamp0_1")->Size(), (Vec2 { 15, 30 }));
    EXPECT_TRUE(furniture->Load<Sprite>("hall_big_lamp3_mini"));
    EXPECT_TRUE(furniture->Load<Sprite>(lamp["iconResName"].get<std::string>()));
    const Json tree = Json::parse(*furniture->ReadBytes("p_hall_big_lamp1"));
    EXPECT_EQ(tree["children"][1]["position"], Json({ 10, 20 }));
    EXPECT_EQ(tree["children"][1]["children"][0]["ClipPlayer"]["clip"], "Sway");
    EXPECT_TRUE(tree.contains("GrowAnimMaker"));
}

TEST_F(RoomContentTest, IsRefusedWhenItCannotBeFurnished)
{
    const struct {
        const char *part, *replaced, *line, *reason;
    } cases[] {
        { "\"stars\": 40", "\"stars\": 0", ":4:", "at least one star" },
        { "\"stars\": 40", "\"stars\": 39", ":3:", "take 39 stars together" },
        { "\"id\": 7", "\"id\": 31", ":4:", "31" },
        { "\"new\": {", "\"now\": {", ":4:", "there is no \"new\"" },
        { "\"before\": {", "\"befor\": {", ":4:", "there is no \"before\"" },
        { "\"shape\": \"round\"", "\"at\": [-90, 900], \"shape\": 1", ":4:", "outside the room" },
        { "\"parts\": [{ \"frame\": \"plain\", \"at\": [10, -20], \"move\": \"Sway\" }]",
            "\"shape\": \"round\", \"color\": \"#FF0000\"", ":4:", "nothing but colours" },
        { "\"Sway\"", "\"Swing\"", ":6:", "no clip \"Swing\"" },
        { "", "", "hall.json", "no sound \"music_hall\"" },
    };
    for (const auto& [part, replaced, line, reason] : cases) {
        WriteHall(part, replaced);
        const std::string said = Build();
        EXPECT_NE(said.find(line), std::string::npos) << replaced << "\n" << said;
        EXPECT_NE(said.find(reason), std::string::npos) << replaced << "\n" << said;
    }
}

TEST_F(ContentBuilderTest, TranslatesByTheEnglishText)
{
    Write("bundles/language/English/bundle.json", R"({ "language": "English" })");
    Write("bundles/language/German/bundle.json", R"({ "language": "German" })");
    Write("bundles/language/English/words/a.json",
        R"({ "Go": "Play", "Again": "Play", "Toy": "Play", "Count": "{0} items", "New": "New" })");
    Write("bundles/language/German/words/a.json",
        R"({ "Play": "Los", "Toy": "Spiel", "{0} items": "{0} Dinge", "Old": "Alt", "New": "" })");
    Write("start/words.json", R"(["Go"])");
    EXPECT_EQ(Build(), "");
    EXPECT_EQ(WordsOf("German"),
        (std::map<std::string, std::string> { { "Go", "Los" }, { "Again", "Los" }, { "Toy", "Spiel" },
            { "Count", "{0} Dinge" }, { "New", "New" } }));

    Build("--missing German > missing.json");
    EXPECT_EQ(Files::Read(project / "missing.json"), R"({
  // ./content/bundles/language/English/words/a.json
  "New": "" // New
  // not needed any more: "Old" in ./content/bundles/language/German/words/a.json
}
)");
    Write("bundles/language/German/words/b.json", R"({
  "Play": "Spielen" })");
    EXPECT_NE(Build().find("German/words/b.json:2: "), std::string::npos);
    Write("bundles/language/German/words/b.json", R"({ "New": "Neu {0}" })");
    EXPECT_NE(Build().find("b.json:1: what stands in {} or <> "), std::string::npos);
    Write("bundles/language/German/words/b.json", R"({ "Wait 20 minutes": "Warte 2 bis 10 Minuten" })");
    EXPECT_NE(Build().find("b.json:1: a number of the English text is missing"), std::string::npos);
}

TEST_F(ContentBuilderTest, PaintsWordsForEachLanguage)
{
    Write("art/big_words.svg", R"(<svg width="900" height="190"><text y="${baseline}" font-family="${font}"
        font-size="${letters}" direction="${direction}" fill="#FFF">${words}</text></svg>)");
    Write("bundles/language/painted_words.json",
        R"({ "go": { "frame": "big_words", "words": "Go", "letters": 100, "room": 200 } })");
    Write("bundles/language/English/words/a.json", R"({ "Go": "Go" })");
    Write("bundles/language/German/words/a.json", R"({ "Go": "Weiterspielen & mehr" })");
    for (const std::string language : { "English", "German" }) {
        Write("bundles/language/" + language + "/bundle.json", R"({ "language": ")" + language + "\" }");
        Write("bundles/language/" + language + "/fonts.json",
            R"({ "Font)" + language + R"(": ["Fredoka_600SemiBold.ttf"] })");
    }
    Write("start/words.json", R"(["Go"])");
    ASSERT_EQ(Build(), "");
    const auto german = Open("bundles/language/German.b");
    ASSERT_TRUE(german->Load<SpriteAtlas>("German_atlas"));
    EXPECT_LE(german->Load<Sprite>("go_german")->GetShape().trimmed.width, 210);
    EXPECT_FALSE(german->Load<Sprite>("go_english"));
    EXPECT_TRUE(Open("bundles/language/English.b")->Has("go_english", AssetType::Sprite));
}

// "~" stands where no line may end.
TEST_F(ContentBuilderTest, LinesEndBetweenPhrasesAndWords)
{
    const struct {
        const char *language, *text, *tied;
    } cases[] {
        { "Japanese", "小さい貯金箱に<b>{0}</b>個のお金が戻ります。",
            "小~さ~い貯~金~箱~に<b>{0}</b>個~の~お~金~が戻~り~ま~す。" },
        { "Japanese", "{0}個のうち2つ。", "{0}~個~の~う~ち2~つ。" },
        { "ChineseSimplified", "攒到{0}颗钻石，它就满了。", "攒~到{0}~颗钻~石，它~就满~了。" },
    };
    Write("bundles/language/English/bundle.json", R"({ "language": "English" })");
    Write("start/words.json", R"(["Pig"])");
    for (const auto& [language, text, tied] : cases) {
        Write(fmt::format("bundles/language/{}/bundle.json", language),
            Json { { "language", language } }.dump());
        Write("bundles/language/English/words/a.json", Json { { "Pig", text } }.dump());
        ASSERT_EQ(Build(), "");
        const std::string result = WordsOf(language)["Pig"];
        EXPECT_EQ(std::regex_replace(result, std::regex("\xE2\x81\xA0"), "~"), tied);
    }
}

TEST_F(ContentBuilderTest, LeavesWhatIsNotPackedToTheServer)
{
    Write("bundles/ui/ui_a/bundle.json", R"({ "packed": false })");
    ASSERT_EQ(Build(), "");
    EXPECT_TRUE(fs::exists(project / "out/bundles/ui/ui_a.b"));
    ASSERT_EQ(Build("--remote"), "");
    EXPECT_FALSE(fs::exists(project / "out/bundles/ui/ui_a.b"));
    EXPECT_TRUE(fs::exists(project / "content_server/ui/ui_a.b"));
    const auto catalogue = ReadRecord<BundleStructure>("out/resources/BundleStructure.json");
    EXPECT_FALSE(catalogue.Find("ui/ui_a")->local);
    EXPECT_TRUE(catalogue.Find("ui/ui_b")->local);
}

TEST_F(ContentBuilderTest, MistakesAreToldWithFileAndLine)
{
    const struct {
        const char *file, *text, *place, *reason;
    } cases[] {
        { "bundles/ui/ui_a/sprites/x.json", "{\n  \"a\": \"bread\",\n  \"b\" \"bread\"\n}",
            "x.json:3:", "not valid JSON" },
        { "bundles/ui/ui_a/sprites/x.json", "{\n  \"a\": \"bread\",\n  \"b\": \"no-such-thing\"\n}",
            "x.json:3:", "no picture \"no-such-thing\"" },
        { "bundles/ui/ui_a/sprites/x.json", "{\n  \"a\": \"lamp\"\n}",
            "x.json:2:", "lamp.svg:2: expected the recipe to say \"color\"" },
        { "bundles/ui/ui_a/sprites/x.json", "{\n  \"Door\": {}\n}", "x.json", "\"door\" is taken" },
        { "art/hall/lamp.svg", "<svg/>", "lamp.svg:", "\"lamp\" is taken" },
        { "art/plain.svg", "<svg width=\"9\" height=\"9\">\n${size}</svg>",
            "plain.svg:2:", "expected the recipe to say \"size\"" },
        { "art/plain.svg", "<svg width=\"9\" height=\"9\"><picture of=\"plain\"/></svg>",
            "all.json:1:", "shows itself" },
        { "bundles/ui/ui_b/templates/Y.json", "{ \"children\": [\n  {},\n  { \"use\": \"Dor\" } ] }",
            "Y.json:3:", "content/pieces" },
        { "bundles/ui/ui_b/templates/Y.json", "{\n\"use\": \"Door\", \"with\": {\n \"Bell\": {} } }",
            "Y.json:3:", "\"Bell\"" },
        { "bundles/ui/ui_b/templates/Y.json", "{\n  \"anchr\": \"top\" }", "Y.json:2:", "\"anchr\"" },
        { "bundles/ui/ui_b/templates/Y.json", "{\n \"Image\": { \"sprite\": \"dor\" } }",
            "Y.json:2:", "no sprite \"dor\"" },
        { "pieces/Door.json", "{ \"name\": \"Door\",\n \"Image\": { \"sprite\": \"dor\" } }",
            "Door.json:2:", "no sprite \"dor\"" },
        { "bundles/ui/ui_b/clips/Y.json", "{ \"tracks\": { \"\": {\n \"x\": \"0:0 1-5\" } } }",
            "Y.json:2:", "time:value" },
        { "bundles/ui/ui_b/animations/y.json",
            "{ \"agiles\": {\n \"A\": { \"seconds\": 1, \"size\": [0, 1] } } }", "y.json:2:", "no \"size\"" },
        { "bundles/ui/ui_b/animations/y.json", "{ \"agiles\": {\n \"A\": { \"scale\": [0, 1] } } }",
            "y.json:2:", "changes nothing" },
        { "bundles/ui/ui_b/animations/y.json",
            "{ \"agiles\": { \"A\": { \"seconds\": 1, \"fade\": { \"from\": 0, \"to\": 1, \"loops\": true } "
            "} },\n"
            "\"windows\": { \"W\": { \"show\": \"A\" } } }",
            "y.json:2:", "no end" },
        { "bundles/ui/ui_b/sounds/y.json", "{\n\n\"s\": { \"instrument\": \"bell\", \"notes\": \"C4 H5\" } }",
            "y.json:3:", "\"H5\"" },
        { "bundles/ui/ui_b/sounds/y.json",
            "{ \"s\": { \"instrument\": \"bell\", \"chords\": \"C Hm\", \"notes\": \"1\" } }",
            "y.json:1:", "\"Hm\"" },
        { "bundles/ui/ui_b/fonts.json", "{\n \"F\": [\"no.ttf\"] }", "fonts.json:2:", "\"no.ttf\"" },
        { "items/chains/y.json", "{ \"Food\": {\n \"group\": 14, \"items\": [] } }",
            "y.json:1:", "old saves" },
        { "items/chains/y.json", "{ \"Food\": { \"group\": 4 } }", "y.json:1:", "\"items\" is missing" },
        { "items/chains/y.json", "{ \"Food\": { \"group\": \"4\", \"items\": [] } }",
            "y.json:1:", "\"group\" to be like 1" },
        { "items/chains/y.json", "{ \"Food\": { \"group\": 4, \"items\": [\n [\"Dough\"] ] } }",
            "y.json:2:", "[\"name\", \"picture\"]" },
        { "items/chains/y.json",
            "{ \"Food\": { \"group\": 4, \"items\": [\n [\"A\", {}, { \"gvies\": {} }] ] } }",
            "y.json:2:", "no \"gvies\"" },
        { "items/chains/y.json",
            "{ \"Food\": { \"group\": 4, \"items\": [\n [\"A\", \"bread\", { \"gives\": { \"A\": 1 } }] ] } "
            "}",
            "y.json:2:", "\"charge\"" },
    };
    for (const auto& [file, text, place, reason] : cases) {
        const std::string before = Files::Read(project / "content" / file).value_or("");
        Write(file, text);
        const std::string said = Build();
        EXPECT_NE(said.find(place), std::string::npos) << file << "\n" << text << "\n" << said;
        EXPECT_NE(said.find(reason), std::string::npos) << file << "\n" << text << "\n" << said;
        before.empty() ? (void)fs::remove(project / "content" / file) : Write(file, before);
    }
    EXPECT_EQ(Build(), "");
}

TEST_F(ContentBuilderTest, NothingIsSoldForNothingOrTwice)
{
    const std::string first
        = R"({ "code": 1, "purchaseId": "a", "name": "A", "priceStr": "$0.99", "price": 0.99 })";
    const std::string starter = R"({ "duration": 9, "discountPercent": 0.5, "purchaseId": 1,
"rewards": { "mergeRewards": [{ "type": 1, "count": 5 }] } })";
    const struct {
        std::string products, starter;
        const char *place, *reason;
    } cases[] {
        { R"({ "code": 2, "purchaseId": "b", "name": "B", "priceStr": "$0.00", "price": 0 })", starter,
            "PurchaseSetting.json:2:", "\"price\" must be above 0" },
        { R"({ "code": 1, "purchaseId": "b", "name": "B", "priceStr": "$2.00", "price": 2 })", starter,
            "PurchaseSetting.json:2:", "has this code" },
        { R"({ "code": 101, "purchaseId": "b", "name": "B", "priceStr": "$2.00", "price": 2 })", starter,
            "PurchaseSetting.json:2:", "codes end at 99" },
        { R"({ "code": 2, "purchaseId": "b", "name": "B", "priceStr": "$1.00", "price": 2 })", starter,
            "PurchaseSetting.json:2:", "says something else" },
        { R"({ "code": 1001, "purchaseId": "b", "name": "B", "priceStr": "$2.00", "price": 2 })", starter,
            "PurchaseSetting.json:2:", "not cheaper" },
        { "", std::regex_replace(starter, std::regex("purchaseId\": 1"), "purchaseId\": 7"),
            "StartGiftSettingData.json:1:", "no product 7" },
        { "", std::regex_replace(starter, std::regex("type\": 1"), "type\": 5"),
            "StartGiftSettingData.json:2:", "diamonds (1), energy (2) and items (4)" },
        { "", std::regex_replace(starter, std::regex(R"([{] "type.*[}]\])"), "]"),
            "StartGiftSettingData.json:2:", "nothing is sold" },
    };
    const auto build = [&](const std::string& second, const std::string& gift) {
        Write("resources/PurchaseSetting.json",
            "{ \"GooglePlay\": [" + first + (second.empty() ? "" : ",\n" + second) + "] }");
        Write("bundles/datas/gamedatas/texts/settings/StartGiftSettingData.json", gift);
        return Build();
    };
    for (const auto& [product, gift, place, reason] : cases) {
        const std::string said = build(product, gift);
        EXPECT_NE(said.find(place), std::string::npos) << reason << "\n" << said;
        EXPECT_NE(said.find(reason), std::string::npos) << said;
    }
    EXPECT_EQ(build("", starter), "");
}
