#include "Lessons.h"

#include "BundleFolder.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
// In the order of the game's enumeration.
constexpr const char* Anchors[] { "Center", "Top", "TopLeft", "TopRight", "Bottom", "BottomLeft",
    "BottomRight", "Left", "Right" };
constexpr int BoardMask = 1, OneObject = 1;

int AnchorOf(const std::string& name)
{
    const auto* found = std::ranges::find(Anchors, name);
    if (found == std::end(Anchors))
        throw std::runtime_error(
            fmt::format("there is no place \"{}\"; there are {}", name, fmt::join(Anchors, ", ")));
    return static_cast<int>(found - Anchors);
}

// "BoardTrigger" or { "EnterRoomTrigger": { "roomIndex": 0 } }.
Json KindWithFields(const Json& text)
{
    if (text.is_string())
        return { { "kind", text } };
    Json element { { "kind", text.begin().key() } };
    element.update(text.begin().value());
    return element;
}

// The two cells of a merge, as the game calls them.
std::pair<Json, Json> PlacesOf(const Json& merge)
{
    if (merge == "twins")
        return { "twin", "its twin" };
    if (merge == "cobweb")
        return { "key", "cobweb" };
    throw std::runtime_error("expected \"twins\" or \"cobweb\"");
}
}

Lessons::Lessons(const std::filesystem::path& path, const ItemCatalogue& items)
{
    if (!std::filesystem::exists(path))
        return;
    file = std::make_unique<SourceJson>(path);
    std::set<int> ids;
    for (std::size_t i = 0; i < file->Value().size(); ++i) {
        const JsonPath where = JsonPath() / i;
        ForPart(*file, where, [&] {
            AddLesson(where, items);
            if (!ids.insert(file->Value()[where].at("id").get<int>()).second)
                throw std::runtime_error("another lesson has this id");
        });
    }
}

void Lessons::AddLesson(const JsonPath& where, const ItemCatalogue& items)
{
    const Json& lesson = file->Value()[where];
    Json triggers = Json::array();
    for (const Json& trigger : lesson.at("when"))
        triggers.push_back(KindWithFields(items.Resolve(trigger)));
    lessonId = lesson.at("id");
    spoken = 0;
    steps = Json::array();
    Add("StartFtue");
    for (std::size_t i = 0; i < lesson.at("steps").size(); ++i)
        ForPart(*file, where / "steps" / i, [&] { AddStep(where / "steps" / i, items); });
    Add("EndFtue");
    table["Ftues"].push_back({ { "id", lesson.at("id") }, { "nickName", lesson.at("about") },
        { "saveFtue", lesson.value("alsoAfterUpgrades", false) }, { "Triggers", triggers },
        { "Behaviours", steps } });
}

// Mask, words and finger, then what the player is to do, and all goes away again.
void Lessons::AddStep(const JsonPath& where, const ItemCatalogue& items)
{
    const Json& step = file->Value()[where];
    if (step.contains("do")) {
        steps.push_back(KindWithFields(items.Resolve(step["do"])));
        for (const char* field : { "objectPath", "aimObjPath" })
            if (steps.back().contains(field))
                objects.push_back({ where / "do", steps.back()[field] });
        return;
    }
    if (step.contains("merge")) {
        const auto [from, to] = PlacesOf(step["merge"]);
        Add("ShowMask", { { "mask", BoardMask }, { "itemPosList", { from, to } } });
        Speak(where);
        Add("ShowDragFinger", { { "from", from }, { "to", to } });
        Add("WaitingMerge", { { "from", from }, { "to", to } });
    } else if (step.contains("produce") || step.contains("select")) {
        const Json place = step.contains("produce") ? "producer" : step["select"];
        Add("ShowMask", { { "mask", BoardMask }, { "itemPosList", { place } } });
        Speak(where);
        Add("ShowClickFinger", { { "forMergeArea", true }, { "pos", place } });
        Add(step.contains("produce") ? "WaittingGenerate" : "WaitingSelectMergeItem", { { "pos", place } });
    } else if (step.contains("furniture")) {
        constexpr const char* Button = "build_flag{0}";
        const std::string picture = Button + std::string("/Icon");
        const bool isFirst = step["furniture"] == "first";
        Add("WaitForWindows");
        Add("ShowMask");
        Add("UpdateMaskFurniture", { { "uiItemPahtList", { Button } }, { "isFirstFtue", isFirst } });
        Speak(where);
        Add("ShowClickFingerFurniture", { { "aimObjPath", picture }, { "isFirstFtue", isFirst } });
        Add("WaitingClickFurniture", { { "objectPath", picture }, { "isFirstFtue", isFirst } });
    } else if (step.contains("tap")) {
        const std::string button = Object(where / "tap");
        Add("WaitForWindows");
        Add("ShowMask",
            { { "uiItemPahtList", { step.contains("lift") ? Object(where / "lift") : button } } });
        Speak(where);
        Add("ShowClickFinger", { { "aimObjPath", button } });
        Add("WaitingClick", { { "click", OneObject }, { "objectPath", button } });
    } else if (step.contains("fillBag")) {
        Speak(where);
        Add("DragItemToBag");
    } else if (step.contains("says")) {
        if (step.contains("shows"))
            Add("ShowMask", { { "mask", BoardMask }, { "itemPosList", { items.Resolve(step["shows"]) } } });
        else
            Add("ShowMask");
        Speak(where);
        Add("WaitingClick");
    } else
        throw std::runtime_error("nothing to do: expected tap, merge, produce, select, furniture, fillBag, "
                                 "do, or only says");
    Add("HideFinger");
    Add("HideFtueDialog");
    Add("HideMask");
}

// "says": { "opal": "Two sheaves, one idea." }, and where.
void Lessons::Speak(const JsonPath& where)
{
    const Json& step = file->Value()[where];
    const auto said = step.at("says").begin();
    const std::string key = fmt::format("Lesson{}_{}", lessonId, ++spoken);
    words[key] = said.value();
    speakers.push_back({ where / "says", "lesson_" + said.key() });
    Add("ShowFtueDialog",
        { { "content", key }, { "speaker", speakers.back().name },
            { "anchor", AnchorOf(step.value("at", "Bottom")) } });
}

std::string Lessons::Object(const JsonPath& where)
{
    objects.push_back({ where, file->Value()[where] });
    return objects.back().name;
}

void Lessons::Add(const char* kind, Json fields)
{
    Json step { { "kind", kind } };
    step.update(fields);
    steps.push_back(std::move(step));
}

void Lessons::Check(const std::vector<BundleFolder>& bundles) const
{
    for (const auto& [where, path] : objects) {
        std::string name = path;
        if (const std::size_t copy = name.find("(Clone)"); copy != name.npos)
            name.erase(copy, std::string_view("(Clone)").size());
        if (std::ranges::none_of(
                bundles, [&name](const BundleFolder& bundle) { return bundle.HasNode(name); }))
            file->Fail(where, fmt::format("no template has an object \"{}\"", name));
    }
    for (const auto& [where, sprite] : speakers)
        if (std::ranges::none_of(
                bundles, [&sprite](const BundleFolder& bundle) { return bundle.Assets().contains(sprite); }))
            file->Fail(where, fmt::format("there is no picture \"{}\" of who speaks", sprite));
}
