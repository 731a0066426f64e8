#include "RoomLook.h"

#include <fmt/format.h>

namespace {
constexpr float LargePicture = 1024; // is drawn smaller, which nobody sees, and does not jump into its place
constexpr float LargeDetail = 2 / 3.f;

Vec2 PlaceOf(const Json& recipe)
{
    const Json at = recipe.value("at", Json { 0, 0 });
    return { at.at(0), at.at(1) };
}

// The part as it would be on its own: in the colours of the whole.
Json OwnRecipe(const Json& part, const Json& whole)
{
    Json own = whole;
    for (const char* member : { "frame", "picture", "scene", "at", "scale", "flip", "move", "parts" })
        own.erase(member);
    own.update(part);
    return own;
}

Json GrowingPart(bool isLarge)
{
    return isLarge ? Json { { "scale", false }, { "position", false } } : Json::object();
}
}

RoomLook::RoomLook(
    const std::string& name, const Json& recipe, bool grows, const Art& art, const Templates& templates)
    : at(PlaceOf(recipe))
{
    const float scale = recipe.value("scale", 1.f);
    Json whole = recipe;
    whole.erase("parts");
    std::vector<Json> parts { std::move(whole) };
    for (const Json& part : recipe.value("parts", Json::array()))
        parts.push_back(part.contains("effect") ? part : OwnRecipe(part, recipe));

    tree = { { "name", name } };
    for (const Json& part : parts) {
        const bool isWhole = pictures.empty();
        const Vec2 place = isWhole ? Vec2 {} : PlaceOf(part) * scale;
        const float size = scale * (isWhole ? 1 : part.value("scale", 1.f));
        Json node = part.contains("effect")
            ? templates.Piece(part["effect"])
            : AddPicture(fmt::format("{}_{}", name, pictures.size() + 1), part, size, art);
        node["position"] = { place.x, -place.y };
        if (part.contains("effect"))
            node["scale"] = size;
        else {
            scene.push_back(part);
            scene.back()["at"] = { at.x + place.x, at.y + place.y };
            scene.back()["scale"] = size;
        }
        if (grows)
            node["GrowAnimSelector"] = GrowingPart(isWhole && std::max(box.width, box.height) > LargePicture);
        tree["children"].push_back(std::move(node));
    }
    if (grows)
        tree["GrowAnimMaker"] = Json::object();
}

// Answers the node that shows it.
Json RoomLook::AddPicture(const std::string& name, Json recipe, float scale, const Art& art)
{
    recipe.erase("scale"); // is no gap of the drawing here
    Drawing drawing = art.Compose(recipe);
    const float width = drawing.view.width * scale, height = drawing.view.height * scale;
    const float detail = std::max(width, height) > LargePicture ? LargeDetail : 1;
    drawing.width = width * detail;
    drawing.height = height * detail;
    if (pictures.empty())
        box = { at.x + drawing.view.x * scale, at.y + drawing.view.y * scale, width, height };
    pictures.push_back({ name, std::move(drawing) });

    Json shown { { "name", "Picture" },
        { "SpriteRenderer", { { "sprite", name }, { "unitsPer100Pixels", 100 / detail } } } };
    if (recipe.value("flip", false))
        shown["scale"] = { -1, 1, 1 };
    if (!recipe.contains("move"))
        return shown;
    // What moves by itself grows with a node around it.
    shown["ClipPlayer"] = { { "clip", recipe["move"] } };
    return { { "name", "Moving" }, { "children", { shown } } };
}
