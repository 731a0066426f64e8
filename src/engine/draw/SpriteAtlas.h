#pragma once

#include "engine/core/Json.h"
#include "engine/draw/Sprite.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// Where the pictures of an atlas lie on its pages, as it is written in a bundle.
struct AtlasTable {
    struct Page {
        int width = 0, height = 0;
        JSON_FIELDS(Page, width, height)
    };
    struct Picture {
        std::string name;
        int page = 0;
        std::vector<float> place; // x, y from the page's top left, width, height
        std::vector<float> size; // natural size
        std::vector<float> trim; // x, y from the natural picture's lower left corner, width, height
        std::vector<float> pivot; // missing: its middle
        std::vector<float> borders; // left, bottom, right, top; missing: none
        JSON_FIELDS(Picture, name, page, place, size, trim, pivot, borders)
    };
    std::vector<Page> pages;
    std::vector<Picture> pictures;
    JSON_FIELDS(AtlasTable, pages, pictures)
};

// Sprites that share a few textures. They live as long as their atlas.
class SpriteAtlas final : public Asset {
public:
    SpriteAtlas(std::string_view name, const AtlasTable& table, std::vector<PackedPixels> pages);

    Sprite* FindSprite(std::string_view spriteName) const; // in any case; null when it has none of that name
    bool IsEmpty() const { return sprites.empty(); }

private:
    std::vector<std::unique_ptr<Texture>> textures;
    std::map<std::string, std::unique_ptr<Sprite>, std::less<>> sprites; // by their names in lower case
};
