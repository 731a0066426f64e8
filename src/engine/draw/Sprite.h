#pragma once

#include "engine/core/Math.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Asset.h"

// Widths of the four edges that a sliced picture does not stretch, in pixels.
struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;
    bool IsNone() const { return left + bottom + right + top == 0; }
};

// A named part of a texture.
class Sprite final : public Asset {
public:
    struct Shape {
        Rect uv; // share of the texture; y grows upwards as everywhere, the texture's first row is its top
        Vec2 size; // natural size in pixels, before the atlas trimmed it
        Rect trimmed; // what is left of it, from its lower left corner
        Vec2 pivot { 0.5f, 0.5f };
        Borders borders;
    };
    Sprite(std::string_view name, Texture* texture, const Shape& shape);

    Texture* GetTexture() const { return texture; } // null when its atlas is gone
    const Shape& GetShape() const { return shape; }
    Vec2 Size() const { return shape.size; }

private:
    Ref<Texture> texture;
    Shape shape;
};
