/*
 * Reads each room file of a folder and makes a RoomContent of it. A RoomReader serves one file:
 * ReadRoom sets the styles, the atlas name and the two bundles that all later steps use, then come
 * the moving things and the pieces. Each look puts its pictures and its template into a bundle and
 * its scene into `scenes`, by look and layer; DrawPictures joins these at the end into pictures of
 * the whole room. Refuse throws plain errors, and ForPart adds the line to them.
 */
#include "Rooms.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr int MostPieces = 30; // and layers
constexpr int RoomStars = 40; // that the pieces of any room take together, if it came first
constexpr int Levels = 7;
constexpr Rect Room { 0, 0, 1440, 2340 };
// In pixels of the room: x from 280 to 1160, y from 420 to 1850.
constexpr Rect ButtonArea { 280, 420, 880, 1430 }; // seen on all screens, free of what lies over the room
constexpr float ButtonDistance = 110; // so that fingers hit the right one
const Json PictureView { 90, 480, 1260, 1260 }, PictureSize = 480, MiniSize { 300, 270 }, IconSize = 150;

// The reason is put together before the call, even if nothing is wrong, so what it is made of must
// be valid in both cases.
void Refuse(bool isWrong, const std::string& reason)
{
    if (isWrong)
        throw std::runtime_error(reason);
}

// "Coffee table" as a part of other names.
std::string KeyOf(std::string name)
{
    // Works byte by byte: "Coffee table" becomes "coffee_table".
    for (char& letter : name)
        letter = std::isalnum(static_cast<unsigned char>(letter)) ? static_cast<char>(std::tolower(letter))
                                                                  : '_';
    return name;
}

// The game finds a style's small picture by this rule.
std::string MiniOf(std::string style)
{
    // Takes out every "p_", not just the first: "p_cafe_coffee_table1" gives
    // "cafe_coffee_table1_mini", but "p_cafe_lamp_shade1" gives "cafe_lamshade1_mini". A change
    // here must go along with one in the game.
    for (std::size_t at; (at = style.find("p_")) != std::string::npos;)
        style.erase(at, 2);
    return style + "_mini";
}

// From the room's pixels, counted from its upper left corner, to a distance from its middle with y
// growing upwards: [720, 0] becomes [0, 1170, 0].
Json Place(Vec2 inRoom)
{
    return { inRoom.x - Room.Center().x, Room.Center().y - inRoom.y, 0 };
}

Json View(const std::string& name, const RoomLook& look)
{
    return { { "resName", name }, { "pos", Place(look.at) } };
}

// Two pieces are on offer at first and then three, in the order of the file; the last one waits for all
// others.
void SetTurn(Json& furniture, int place, int count)
{
    // With six pieces, places 0 and 1 get priority 0 and groups 1 and 2; places 2 to 4 get
    // priority 1 and groups 1 to 3; place 5 gets priority 2 and group 1. Being among the first
    // counts before being the last, so in a list of two both have priority 0.
    constexpr int First = 2, Later = 3;
    const bool isFirst = place < First, isLast = place == count - 1;
    furniture["unlockPriority"] = isFirst ? 0 : isLast ? 2 : 1;
    furniture["unlockGroup"] = 1 + (isFirst ? place : (place - First) % Later);
    furniture["unlockOrder"] = place;
}

// Good for one Read, which moves the result out.
class RoomReader {
public:
    RoomReader(SourceJson file, const Art& artSource, const Templates& templateSource)
        : room { .file = std::make_shared<SourceJson>(std::move(file)), .names = Json::object() }
        , art(artSource)
        , templates(templateSource)
        , key(std::filesystem::path(room.file->File()).stem().string())
    {
    }
    RoomContent Read();

private:
    void ReadRoom();
    void ReadPiece(const Json& piece, int place);
    Json AddStyle(const Json& piece, int number, const std::string& pieceName);
    void CheckPiece(const Json& piece);
    Json Recipe(const Json& piece, const std::string& look) const;
    RoomLook Look(const Json& piece, const std::string& look, const std::string& name) const;
    Json AddThing(const Json& recipe, const std::string& name, int layer);
    void AddPictures(const std::string& style, Json closeUp, bool isFirst);
    Vec2 PlaceButton(const Json& piece, const Rect& before);
    void DrawPictures();

    // Stands before `source` and `key`, which are initialized from it.
    RoomContent room;
    // Refers to the file behind the shared pointer, so it stays valid when `room` is moved away.
    const Json& source = room.file->Value();
    const Art& art;
    const Templates& templates;

    std::string key, atlas; // names of its things begin with them
    std::vector<std::string> styles;
    std::map<int, std::string> ids, layers; // taken ones, with the names of the pieces
    std::map<std::string, Vec2> buttons;
    // The inner map sorts by layer: the background has 0, the pieces 1 to 30, the moving things 31
    // and up.
    std::map<std::string, std::map<int, Json>> scenes; // by looks and layers
};

RoomContent RoomReader::Read()
{
    const SourceJson& file = *room.file;
    ForPart(file, JsonPath(), [this] { ReadRoom(); });
    // A list that is not there counts as empty.
    const Json moving = source.value("moving", Json::array()), pieces = source.value("pieces", Json::array());
    for (std::size_t i = 0; i < moving.size(); ++i)
        ForPart(file, JsonPath("/moving") / i, [&] {
            // Counted from 1 and put above MostPieces, so that no moving thing takes the layer of
            // a piece: the first one gets layer 31.
            const int place = static_cast<int>(i) + 1;
            room.record["room_effect"].push_back(
                AddThing(moving[i], fmt::format("Effect_{}{}", key, place), MostPieces + place));
        });
    int stars = 0;
    for (std::size_t i = 0; i < pieces.size(); ++i)
        ForPart(file, JsonPath("/pieces") / i, [&] {
            // Must come before the sum, as it checks that "stars" is there and at least 1.
            ReadPiece(pieces[i], static_cast<int>(i));
            stars += pieces[i]["stars"].get<int>();
        });
    ForPart(file, JsonPath("/pieces"), [&] {
        Refuse(stars != RoomStars,
            fmt::format("the pieces take {} stars together: expected {}", stars, RoomStars));
        // Waits until all things and pieces have put their scenes in. It runs within ForPart so
        // that an error in drawing is told with a line, too.
        DrawPictures();
    });
    // A member is not moved by itself on return; without std::move everything would be copied.
    return std::move(room);
}

void RoomReader::ReadRoom()
{
    const int id = source.at("id");
    styles = source.at("styles").get<std::vector<std::string>>();
    // Comes before the names and bundles that are built from the id.
    Refuse(id < 1 || styles.size() != 3, "expected an \"id\" from 1 and three \"styles\"");
    atlas = fmt::format("room{}_atlas", id);
    const std::string name = "Room_" + key, music = "music_" + key;
    room.isPacked = source.value("packed", true);
    // The order counts: bundles[0] holds the styles and what always looks the same, bundles[1]
    // what stands there before. The rest of the class picks them by these numbers.
    for (const char* part : { "", "_initial" })
        room.bundles.push_back({ fmt::format("room/room{}{}", id, part), {}, {} });

    room.names[name] = source.at("name");
    // A higher id gives a lower score: room 3 has 997.
    room.record = { { "roomScore", 1000 - id }, { "roomName", name }, { "id", id }, { "music", music } };
    if (source.contains("background"))
        room.record["room_bg"] = AddThing(source["background"], "p_" + key + "_background", 0);
}

void RoomReader::ReadPiece(const Json& piece, int place)
{
    // Has to be first: the members it checks are read with [] from here on, which a const Json
    // allows only if they exist.
    CheckPiece(piece);
    const int id = piece["id"];
    // For id 4, "Coffee table", in cafe.json these are "Room_cafe_4" and "p_cafe_coffee_table". A
    // digit after the second tells the look: 0 for before, then 1 to 3 for the styles.
    const std::string nickName = fmt::format("Room_{}_{}", key, id),
                      name = fmt::format("p_{}_{}", key, KeyOf(piece["name"]));
    room.names[nickName] = piece["name"];

    const RoomLook before = Look(piece, "before", name + "0");
    room.bundles[1].Add(before, atlas + "_initial");
    scenes["before"][piece["layer"]] = before.scene;
    // The price is the same on all levels. The icon is that of the first style, the only one for
    // which AddPictures draws one, and the names must agree.
    Json furniture { { "id", id }, { "nickName", nickName }, { "depth", piece["layer"] },
        { "goldLevel", std::vector<int>(Levels, piece["stars"]) }, { "baseObj", true },
        { "keepBaseBeforeAgile", true }, { "baseView", View(name + "0", before) },
        { "buildPos", Place(PlaceButton(piece, before.box)) },
        { "iconResName", MiniOf(name + "1") + "_icon" } };
    SetTurn(furniture, place, static_cast<int>(source["pieces"].size()));
    for (int number = 1; number <= static_cast<int>(styles.size()); ++number)
        furniture["iconDatas"].push_back({ { "id", number }, { "view", AddStyle(piece, number, name) } });
    room.record["furnitures"].push_back(furniture);
}

// Answers where and how it is shown.
Json RoomReader::AddStyle(const Json& piece, int number, const std::string& pieceName)
{
    // Styles are numbered from 1, the list from 0.
    const std::string &style = styles[static_cast<std::size_t>(number - 1)],
                      name = fmt::format("{}{}", pieceName, number);
    const RoomLook look = Look(piece, style, name);
    room.bundles[0].Add(look, atlas);
    scenes[style][piece["layer"]] = look.scene;
    // Shows this piece alone, without the rest of the room; "view" is given only if the piece
    // names one.
    Json closeUp { { "scene", look.scene } };
    if (piece.contains("closeUp"))
        closeUp["view"] = piece["closeUp"];
    AddPictures(name, closeUp, number == 1);
    return View(name, look);
}

// Also notes the id and the layer as taken, so it may run only once for each piece.
void RoomReader::CheckPiece(const Json& piece)
{
    const std::string name = piece.at("name");
    Refuse(piece.at("stars") < 1, "expected a price of at least one star");
    for (const auto& [member, taken] : { std::pair { "id", &ids }, { "layer", &layers } }) {
        const int number = piece.at(member);
        Refuse(number < 1 || number > MostPieces,
            fmt::format("the {} is {}: expected 1 to {}", member, number, MostPieces));
        // An entry that is there stays as it was, so `other` names the piece that took the number
        // first.
        const auto [other, isNew] = taken->try_emplace(number, name);
        Refuse(!isNew, fmt::format("{} has the {} {}, too", other->second, member, number));
    }
    // Styles whose recipes give equal shapes meet at the same key. "before" is not compared. As
    // Recipe refuses a missing look, this also finds a style that the piece lacks.
    std::map<Json, std::string> shapes;
    for (const std::string& style : styles) {
        const auto [other, isNew] = shapes.try_emplace(art.ShapesOf(Recipe(piece, style)), style);
        Refuse(!isNew,
            fmt::format("\"{}\" and \"{}\" differ by nothing but colours: give one of them other parts, "
                        "patterns or outlines",
                other->second, style));
    }
}

// What the piece says for all its looks, and what is said for this one.
Json RoomReader::Recipe(const Json& piece, const std::string& look) const
{
    Refuse(!piece.contains(look), fmt::format("there is no \"{}\"", look));
    // Works on a copy, from which goes what belongs to the piece itself and the recipes of all its
    // looks.
    Json recipe = piece;
    for (const char* member : { "id", "name", "stars", "layer", "button", "closeUp", "before" })
        recipe.erase(member);
    for (const std::string& style : styles)
        recipe.erase(style);
    // Comes last, so that the look wins: with "metal": "brass" for the piece and "steel" for the
    // style it is steel. Members are replaced whole, so a look's "parts" take the place of the
    // piece's "parts" and are not added to them.
    recipe.update(piece[look]);
    return recipe;
}

RoomLook RoomReader::Look(const Json& piece, const std::string& look, const std::string& name) const
{
    // What stands there before does not grow, the styles do.
    const RoomLook made { name, Recipe(piece, look), look != "before", art, templates };
    const Vec2 middle = made.box.Center();
    // Only the middle has to be inside, so a piece may reach over the room's edge.
    Refuse(!Room.Contains(middle),
        fmt::format(
            "\"{}\" is outside the room, which has {} x {} pixels: its middle lies at [{:.0f}, {:.0f}]", look,
            Room.width, Room.height, middle.x, middle.y));
    return made;
}

// Something that always looks the same.
Json RoomReader::AddThing(const Json& recipe, const std::string& name, int layer)
{
    const RoomLook look { name, recipe, false, art, templates };
    room.bundles[0].Add(look, atlas);
    // Goes into the scene of every look, so `styles` must have been read by now.
    for (const std::string& style : styles)
        scenes[style][layer] = look.scene;
    scenes["before"][layer] = look.scene;
    return View(name, look);
}

// For choosing a style, and for the button that builds the piece.
void RoomReader::AddPictures(const std::string& style, Json closeUp, bool isFirst)
{
    std::vector<NamedDrawing>& pictures = room.bundles[0].atlases[atlas + "_ui"];
    const std::string mini = MiniOf(style);
    // Drawn before `closeUp` gets its size below, so the picture on the button carries no size of
    // its own.
    if (isFirst)
        pictures.push_back({ mini + "_icon",
            art.Compose({ { "frame", "home_button" }, { "picture", closeUp }, { "size", IconSize } }) });
    closeUp["size"] = MiniSize;
    pictures.push_back({ mini, art.Compose(closeUp) });
}

// In the middle of what stands there before, if nothing else is said.
Vec2 RoomReader::PlaceButton(const Json& piece, const Rect& before)
{
    const Json said = piece.value("button", Json { before.Center().x, before.Center().y });
    // A button that is said to be at [100, 2000] moves to [280, 1850].
    const Vec2 place { std::clamp(said.at(0).get<float>(), ButtonArea.x, ButtonArea.Max().x),
        std::clamp(said.at(1).get<float>(), ButtonArea.y, ButtonArea.Max().y) };
    // Compares the places after they were moved into the area, as two that are far apart outside
    // it can come together at its edge. Only earlier pieces are known here, so the later one of a
    // pair is refused.
    for (const auto& [other, otherPlace] : buttons)
        Refuse((place - otherPlace).Length() < ButtonDistance,
            fmt::format("its button lies over that of {}: say \"button\": [x, y]", other));
    return buttons[piece["name"]] = place;
}

void RoomReader::DrawPictures()
{
    // Joins the layers from the lowest to the highest into one list. `layers` is the map of this
    // look here, not the member of that name.
    for (const auto& [look, layers] : scenes) {
        Json& things = room.scenes[look] = Json::array();
        for (const auto& [layer, scene] : layers)
            things.insert(things.end(), scene.begin(), scene.end());
    }
    // Numbered from 1 in the order of the styles. "before" gets a scene, but no picture.
    for (std::size_t i = 0; i < styles.size(); ++i)
        room.pictures.push_back({ fmt::format("m_room{}_{}", room.record["id"].get<int>(), i + 1),
            art.Compose(
                { { "scene", room.scenes[styles[i]] }, { "view", PictureView }, { "size", PictureSize } }) });
}
}

void RoomContent::Bundle::Add(const RoomLook& look, const std::string& atlas)
{
    // An atlas comes into being with the first look that names it.
    std::ranges::copy(look.pictures, std::back_inserter(atlases[atlas]));
    templates.push_back(look.tree);
}

std::vector<RoomContent> ReadRooms(
    const std::filesystem::path& folder, const Art& art, const Templates& templates)
{
    std::vector<RoomContent> rooms;
    std::map<Json, std::string> ids;
    for (SourceJson& file : ReadFolder(folder)) {
        // The file moves into the reader and on into the room, so below it is asked for through
        // rooms.back().
        rooms.push_back(RoomReader(std::move(file), art, templates).Read());
        // Files come sorted by name, so of two with the same id the later name is reported and the
        // earlier one mentioned.
        const auto [other, isNew] = ids.try_emplace(rooms.back().record["id"], rooms.back().file->File());
        if (!isNew)
            rooms.back().file->Fail(JsonPath("/id"), other->second + " has this id, too");
    }
    return rooms;
}
