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
    virtual void Picture(Texture& texture, const Rect& place, const Rect& uv, const Look& look) = 0;
    // Triangles, three indices each.
    virtual void Mesh(Texture& texture, std::span<const PaintVertex> vertices, std::span<const std::uint16_t> indices, const Look& look) = 0;

    // A sprite stretched into a rectangle, with its edges kept when it has borders.
    void Sprite(const ::Sprite& sprite, const Rect& place, const Look& look, bool sliced = false);
};
