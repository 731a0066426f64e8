#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <span>

class Sprite;
class Texture;

// How a picture looks beyond its colours.
struct Look {
    Color color;
    float grey = 0; // 1 takes all colour out; a grey sprite with colour alpha 0 is grey, not invisible
    float pieAngle = 360; // only this much of a dial is seen, clockwise from the top
};

struct PaintVertex {
    Vec2 position; // in the space set by SetSpace
    Vec2 uv;
    Color color;
};

// Takes what drawable components draw, in order, and turns it into few batches.
class Painter {
public:
    virtual ~Painter() = default;

    // The space of the positions that follow.
    virtual void SetSpace(const Affine& toWorld) = 0;
    // Where that space lies on the screen, in pixels: letters are drawn as large as they are seen.
    virtual Affine ToPixels() const = 0;
    // What follows is seen only inside this rectangle of the world.
    virtual void SetClip(const Rect& world) { }
    virtual void Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look) = 0;
    // Triangles, three indices each. A vertex has its own colour times that of the look.
    virtual void Mesh(Texture& texture, std::span<const PaintVertex> vertices,
        std::span<const std::uint16_t> indices, const Look& look)
        = 0;

    // A sprite stretched into a rectangle, with its edges kept when it has borders.
    void Sprite(const ::Sprite& sprite, const Rect& place, const Look& look, bool sliced = false);
    // Only a part of the sprite, in shares of it, where the whole would show it.
    void SpritePart(const ::Sprite& sprite, const Rect& place, const Rect& part, const Look& look);
    // As many copies in natural size as fill the rectangle from its lower left corner; the last ones are cut.
    void SpriteTiles(const ::Sprite& sprite, const Rect& place, const Look& look);

private:
    // Stretches a rectangle of the sprite's natural pixels into another.
    void Pixels(const ::Sprite& sprite, const Rect& pixels, const Rect& place, const Look& look);
    void Slices(const ::Sprite& sprite, const Rect& place, const Look& look);
    void Pie(const ::Sprite& sprite, const Rect& place, const Look& look);
};
