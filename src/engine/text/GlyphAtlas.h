#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"

#include <compare>
#include <memory>
#include <unordered_map>
#include <vector>

// Every letter that texts show, drawn once for each size and kept on textures in white.
class GlyphAtlas {
public:
    static GlyphAtlas& Get();

    // Lengths are 64ths of a pixel.
    struct Key {
        std::uint32_t glyph;
        std::uint16_t face; // in the FontLibrary
        std::uint16_t size;
        std::uint16_t edge = 0; // this much wider all around, for what lies behind the letter
        std::uint16_t blur = 0;
        bool isBold = false, isItalic = false; // made so from a face that is not
        bool operator==(const Key&) const = default;
    };
    struct Glyph {
        Texture* page = nullptr; // null for a letter without a shape, such as a space
        Rect uv;
        Rect place; // from the letter's origin, in pixels
    };
    const Glyph& Find(const Key& key);

    // Grows when all letters were dropped to make room; what was found before is good for this frame only.
    int Version() const { return version; }

private:
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    // A row of letters of about the same height.
    struct Row {
        std::size_t page;
        int y, height, usedWidth;
    };
    struct Spot {
        std::size_t page;
        int x, y;
    };
    struct Bitmap;

    Glyph Draw(const Key& key);
    Glyph Store(const Bitmap& bitmap);
    Spot Reserve(int width, int height);
    void MakeRoom();

    std::unordered_map<Key, Glyph, Hash> glyphs;
    std::vector<std::unique_ptr<Texture>> pages;
    std::vector<std::unique_ptr<Texture>> droppedPages; // the frame that is being drawn may still show them
    std::vector<Row> rows;
    int usedHeight = 0; // of the last page
    int dropFrame = 0;
    int version = 0;
};
