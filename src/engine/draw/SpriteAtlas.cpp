/*
 * Turns an atlas table and its packed pages into textures and sprites. The constructor makes the
 * textures first, because every sprite is handed a plain pointer to one of them, and throws if the
 * table and the pages disagree. ShapeOf works out where a picture lies on its page and fills gaps
 * in the table with defaults. Afterwards FindSprite looks sprites up by the same key under which
 * they were stored.
 */
#include "engine/draw/SpriteAtlas.h"

#include "engine/files/BundleFile.h"

#include <stdexcept>

namespace {
Vec2 ToVec(const std::vector<float>& values, Vec2 otherwise)
{
    return values.size() == 2 ? Vec2 { values[0], values[1] } : otherwise;
}

Rect ToRect(const std::vector<float>& values, const Rect& otherwise)
{
    return values.size() == 4 ? Rect { values[0], values[1], values[2], values[3] } : otherwise;
}

Sprite::Shape ShapeOf(const AtlasTable::Picture& picture, const AtlasTable::Page& page)
{
    const Rect place = ToRect(picture.place, {});
    if (place.x < 0 || place.y < 0 || place.Max().x > page.width || place.Max().y > page.height)
        throw std::runtime_error(picture.name + " lies outside its page");
    const auto width = static_cast<float>(page.width), height = static_cast<float>(page.height);
    Sprite::Shape shape;
    // The table counts y from the top, uv from the bottom. On a page 200 high, a picture at y 20
    // with height 30 ends at 50, so its uv starts at 1 - 50 / 200 = 0.75.
    shape.uv = { place.x / width, 1 - place.Max().y / height, place.width / width, place.height / height };
    shape.size = ToVec(picture.size, place.Size());
    shape.trimmed = ToRect(picture.trim, { 0, 0, place.width, place.height });
    shape.pivot = ToVec(picture.pivot, shape.pivot);
    const Rect borders = ToRect(picture.borders, {});
    shape.borders = { borders.x, borders.y, borders.width, borders.height };
    return shape;
}
}

SpriteAtlas::SpriteAtlas(std::string_view name, const AtlasTable& table, std::vector<PackedPixels> pages)
    : Asset(name)
{
    if (table.pages.size() != pages.size())
        throw std::runtime_error("it lacks pages");
    for (std::size_t i = 0; i < pages.size(); ++i) {
        const auto [width, height] = table.pages[i];
        textures.push_back(std::make_unique<Texture>(width, height, std::move(pages[i])));
    }
    for (const AtlasTable::Picture& picture : table.pictures) {
        // A negative page turns into a huge index, for which at() throws.
        const auto page = static_cast<std::size_t>(picture.page);
        // If two names give the same key, the later picture replaces the earlier one.
        sprites[BundleFile::KeyOf(picture.name)] = std::make_unique<Sprite>(
            picture.name, textures.at(page).get(), ShapeOf(picture, table.pages.at(page)));
    }
}

Sprite* SpriteAtlas::FindSprite(std::string_view spriteName) const
{
    const auto found = sprites.find(BundleFile::KeyOf(spriteName));
    return found == sprites.end() ? nullptr : found->second.get();
}
