/*
 * Holds the source code and the game's content against each other. The first test works on files
 * alone: it gathers member names from the headers under src with regular expressions and looks for
 * each name that the JSON settings use. The other three play the game up to the login window and
 * then look up heads, furniture, texts, animations and templates in the loaded data. A name counts
 * only where the code writes it as a literal, so names put together at run time go unchecked.
 */
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Files.h"
#include "framework/LocalizationManager.h"
#include "home/RoomData.h"
#include "home/RoomManager.h"
#include "shell/GameTest.h"
#include "ui/AgileDB.h"

#include <nlohmann/json.hpp>
#include <regex>
#include <set>

namespace fs = std::filesystem;

namespace {
// The test program has to lie three folders below the project's root, because all paths to sources
// and content start here.
const fs::path Project = fs::canonical("/proc/self/exe").parent_path() / "../../..";

// What stands between the parentheses of a call that begins here.
std::string Arguments(const std::string& code, std::size_t start)
{
    std::size_t end = start;
    // The opening parenthesis lies before start, so the depth begins at 1. The closing one is
    // still part of the result: from "a(b), c) + d" comes "a(b), c)". A call that is never closed
    // runs to the end of the code.
    for (int depth = 1; end < code.size() && depth > 0; ++end)
        depth += code[end] == '(' ? 1 : code[end] == ')' ? -1 : 0;
    return code.substr(start, end - start);
}

// Calls back with all names that calls of these functions write out as a whole.
template <class Check> void ForNames(const std::string& code, const std::regex& calls, const Check& check)
{
    // A literal that is joined to something is no whole name. The lookahead refuses "Level" + n.
    // For n + "Level" the first group matches, and the loop below drops it, since this regex
    // dialect cannot look behind.
    static const std::regex Name(R"re((\+ )?"(\w+)"(?! \+))re");
    for (std::sregex_iterator call(code.begin(), code.end(), calls), end; call != end; ++call) {
        // The iterators below point into this string, so it needs a name and must outlive them.
        // Each pattern for calls must end with the opening parenthesis, because the arguments are
        // taken from where the match ends.
        const std::string arguments
            = Arguments(code, static_cast<std::size_t>(call->position() + call->length()));
        for (std::sregex_iterator name(arguments.begin(), arguments.end(), Name); name != end; ++name)
            if (!(*name)[1].matched)
                check((*name)[2].str());
    }
}

// A key that comes back unchanged counts as having no text, so a text that equals its key would be
// reported too.
bool HasText(const std::string& key)
{
    return LocalizationManager::GetLocalizationStr(key) != key;
}

// The names of all members that records have.
std::set<std::string> MembersOfRecords()
{
    // Finds members in two places: the list of a JSON_FIELDS macro, up to its first closing
    // parenthesis, and names read by hand with json.at.
    static const std::regex list(R"re(JSON_FIELDS(_DERIVED)?\(([^)]*)\)|json\.at\("(\w+)"\))re"),
        word(R"(\w+)");
    // One set serves all records, so a member passes in any settings file as soon as some record
    // has it.
    std::set<std::string> members;
    for (const auto& file : fs::recursive_directory_iterator(Project / "src")) {
        if (file.path().extension() != ".h")
            continue;
        const std::string code = Files::Read(file.path()).value_or("");
        for (std::sregex_iterator found(code.begin(), code.end(), list), end; found != end; ++found) {
            // Every word of the match goes in: JSON_FIELDS(Sale, item) would add JSON_FIELDS, Sale
            // and item.
            const std::string names = found->str();
            members.insert(std::sregex_token_iterator(names.begin(), names.end(), word), {});
        }
    }
    return members;
}

void ExpectKnown(const Json& setting, const std::set<std::string>& members, const fs::path& file)
{
    // Numbers, strings and other plain values have no members, and the recursion ends at them.
    if (!setting.is_structured())
        return;
    for (const auto& [member, value] : setting.items()) {
        if (member == "@rewards") // the builder looks after what follows
            continue;
        // For an array items() gives the indexes "0", "1" and so on as keys. They are no member
        // names, but the elements behind them still have to be searched.
        EXPECT_TRUE(setting.is_array() || members.contains(member))
            << "no record reads \"" << member << "\" of " << file.filename();
        ExpectKnown(value, members, file);
    }
}
}

// A misspelt one would leave the record's default in force, and nobody would know.
TEST(SettingNamesTest, RecordsReadAllThatSettingsSay)
{
    const std::set<std::string> members = MembersOfRecords();
    // Animations and bundle.json are left out of the comparison. The parser accepts comments in
    // the settings, and throws on broken or empty text, which fails the test.
    for (const char* folder : { "content/bundles/datas", "content/resources" })
        for (const auto& file : fs::recursive_directory_iterator(Project / folder))
            if (file.path().extension() == ".json"
                && file.path().string().find("/animations/") == std::string::npos
                && file.path().filename() != "bundle.json")
                ExpectKnown(Json::parse(Files::Read(file.path()).value_or(""), nullptr, true, true), members,
                    file.path());
}

using ContentNamesTest = GameTest;

TEST_F(ContentNamesTest, OnlyCharactersOfTheStorySpeak)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    const std::vector<std::string>& heads = DialogSettingData::DialogItem::GetHeadList();
    ASSERT_FALSE(heads.empty());
    for (const auto& room : DialogSettingData::Instance->groups)
        for (const auto& dialogue : room.datas)
            for (const auto& line : dialogue.contents)
                if (line.type == DialogSettingData::DialogType::Dialog)
                    EXPECT_NE(std::ranges::find(heads, line.head), heads.end())
                        << line.head << " in room " << room.groupId;
}

TEST_F(ContentNamesTest, NoPieceOfFurnitureHasAHole)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    GameBundleManager::OpenPackedBundles();
    int pictures = 0;
    const auto look = [&pictures](const ViewData& view) {
        const Template* furniture = GameBundleManager::GetPrefab(view.resName);
        // Works both ways: a view that names a resource must have its template, and a view without
        // a name must have none.
        EXPECT_EQ(!furniture, view.resName.empty()) << view.resName;
        if (!furniture)
            return;
        // Nothing owns the copy, as it has no parent, so it is destroyed by hand below.
        Node* shown = furniture->Instantiate(nullptr);
        for (const SpriteRenderer* part : shown->GetAllInChildren<SpriteRenderer>()) {
            EXPECT_TRUE(part->GetSprite()) << part->GetNode().Path();
            ++pictures;
        }
        shown->Destroy();
    };
    for (const RoomData& room : RoomManager::GetRooms()) {
        look(room.room_bg);
        for (const FurnitureData& piece : room.furnitures) {
            look(piece.baseView);
            for (const auto& style : piece.iconDatas)
                look(style.view);
        }
    }
    // With no rooms or no sprites the loops would check nothing and still pass.
    EXPECT_GT(pictures, 100);
}

// Much of it is asked for only now and then, so that hardly anyone would notice.
TEST_F(ContentNamesTest, TextsAnimationsAndEffectsThatTheCodeNamesAreThere)
{
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    GameBundleManager::OpenPackedBundles();

    const std::regex texts(R"((GetLocalizationStr|ShowLocalizationTips|ShowTips)\()");
    const std::regex animations(R"(Mode[123]\()");
    const std::regex prefabs(R"((CreatePrefab|CreateEffect<\w+>|PlayEffect)\()");
    for (const auto& file : fs::recursive_directory_iterator(Project / "src")) {
        if (file.path().extension() != ".cpp")
            continue;
        const std::string code = Files::Read(file.path()).value_or("");
        ForNames(code, texts, [&](const std::string& key) {
            EXPECT_TRUE(HasText(key)) << "no text " << key << " for " << file.path().filename();
        });
        ForNames(code, animations, [&](const std::string& name) {
            EXPECT_TRUE(AgileDB::Instance()->Contains(name))
                << "no animation " << name << " for " << file.path().filename();
        });
        ForNames(code, prefabs, [&](const std::string& name) {
            EXPECT_TRUE(GameBundleManager::GetPrefab(name))
                << "no template " << name << " for " << file.path().filename();
        });
    }
}
