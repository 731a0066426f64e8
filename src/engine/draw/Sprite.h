#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Asset.h"

#include <cstdint>
#include <span>

// Pixels on the graphics card: an atlas page or a single picture. Colours are premultiplied.
class Texture final : public Object {
public:
    // Kept in memory until the first frame that draws it, so that it can be made without a window.
    Texture(int width, int height, std::vector<std::uint8_t> rgba);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    // Replaces a part, for pages that grow, such as a font's.
    void Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba);
    unsigned Handle(); // the GL name; uploads what is new

private:
    int width, height;
    std::vector<std::uint8_t> pixels;
    unsigned handle = 0;
    bool changed = true;
};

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
