#pragma once

#include "engine/draw/Painter.h"
#include "engine/text/GlyphAtlas.h"

#include <vector>

struct TextLayout;

// A placed text as it goes to the painter: the shadows of all letters, then their outlines, then the letters.
class TextMesh {
public:
    // Lengths are units of the node's space.
    struct Style {
        Color color; // its alpha is left to Draw
        Color outlineColor;
        float outlineWidth = 0;
        Color shadowColor;
        Vec2 shadowOffset; // it is as soft as it is long
        bool isGrey = false;
        float bendRadius = 0; // of the circle below, around which it runs; 0: it is straight
        bool operator==(const Style&) const = default;
    };

    // Builds anew if anything has changed. `scale` is the number of pixels that letters have for each unit.
    void Update(const TextLayout& layout, const Style& style, float scale);
    void Forget() { scale = 0; }
    void Draw(Painter& painter, const Look& look) const;

private:
    struct Part {
        Texture* page;
        std::size_t firstVertex, vertexCount;
    };
    enum class Layer { Shadow, Outline, Letter };

    void Add(const TextLayout& layout, Layer layer);
    void Bend();
    void AddQuad(const GlyphAtlas::Glyph& glyph, Vec2 origin, const Color& color, float pixelsPerUnit);

    Style style;
    float scale = 0;
    int atlasVersion = 0;
    std::vector<PaintVertex> vertices;
    std::vector<Part> parts;
};
