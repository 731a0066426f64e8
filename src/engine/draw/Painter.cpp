/*
 * Breaks sprites down into the rectangles and triangles that a concrete painter draws. Whole
 * sprites, slices, parts and tiles go through Pixels, which leaves out what the atlas trimmed and
 * calls Picture; Pie builds its own fan and calls Mesh. The same picture is measured in natural
 * pixels, in its place and in shares of the texture, and Carry takes points from one to another.
 * In all three y grows upwards, so nothing has to be flipped.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Sprite.h"

#include <array>

namespace {
// Enough for any design; a broken one does not stop the game.
constexpr int MostTilesInRow = 100;

// Where a point of one rectangle lies in another one.
Vec2 Carry(Vec2 point, const Rect& from, const Rect& to)
{
    // The first rectangle must have a size, as it is divided by. From { 0, 0, 10, 10 } to { 100,
    // 0, 20, 20 }, the point (5, 5) becomes (110, 10).
    return to.Min() + (point - from.Min()) * Vec2 { to.width / from.width, to.height / from.height };
}

Rect Carry(const Rect& part, const Rect& from, const Rect& to)
{
    return Rect::Between(Carry(part.Min(), from, to), Carry(part.Max(), from, to));
}

bool IsEmpty(const Rect& rect)
{
    return rect.width <= 0 || rect.height <= 0;
}

// Where edges that keep their width end in a length that may be too short for both.
std::array<float, 4> Cuts(float start, float length, float first, float last)
{
    // Both edges shrink by the same factor when they don't fit: 20 and 40 in a length of 30 are
    // halved, which gives 0, 10, 10, 30 and no middle. The tiny lower limit avoids dividing by
    // zero without borders.
    const float fit = std::min(1.f, length / std::max(first + last, 1e-6f));
    return { start, start + first * fit, start + length - last * fit, start + length };
}

// The point on the edge of a rectangle that a clockwise turn from the top looks at.
Vec2 EdgePoint(const Rect& rect, Vec2 center, float degrees)
{
    const Vec2 way { std::sin(degrees * DegreesToRadians), std::cos(degrees * DegreesToRadians) };
    const float toSide = way.x > 0 ? (rect.Max().x - center.x) / way.x : (rect.x - center.x) / way.x;
    const float toEnd = way.y > 0 ? (rect.Max().y - center.y) / way.y : (rect.y - center.y) / way.y;
    // The nearer side is hit first. A way straight along one axis never reaches the other pair of
    // sides, and its quotient there is useless, so it is left out before the two are compared.
    const float steps = way.x == 0 ? toEnd : way.y == 0 ? toSide : std::min(toSide, toEnd);
    return center + way * steps;
}

float Turn(Vec2 way)
{
    // With x before y the angle starts at the top and runs clockwise: (1, 0) is 90, and (-1, 0) is
    // -90, so 270.
    const float degrees = std::atan2(way.x, way.y) / DegreesToRadians;
    return degrees < 0 ? degrees + 360 : degrees;
}
}

void Painter::Sprite(const ::Sprite& sprite, const Rect& place, const Look& look, bool sliced)
{
    // A pie comes first: a sprite with borders is not sliced while only a part of the dial is
    // seen.
    if (look.pieAngle < 360)
        Pie(sprite, place, look);
    else if (sliced && !sprite.GetShape().borders.IsNone())
        Slices(sprite, place, look);
    else
        Pixels(sprite, { 0, 0, sprite.Size().x, sprite.Size().y }, place, look);
}

void Painter::SpritePart(const ::Sprite& sprite, const Rect& place, const Rect& part, const Look& look)
{
    constexpr Rect Whole { 0, 0, 1, 1 };
    // The same share is taken of the sprite and of the place, so nothing shifts or stretches. The
    // left half of a sprite 200 wide, in a place 400 wide, is its first 100 pixels drawn 200 wide.
    Pixels(sprite, Carry(part, Whole, { 0, 0, sprite.Size().x, sprite.Size().y }), Carry(part, Whole, place),
        look);
}

void Painter::SpriteTiles(const ::Sprite& sprite, const Rect& place, const Look& look)
{
    const Vec2 size = sprite.Size();
    // Smaller steps could make the loops below run very long, or forever at zero.
    if (size.x < 1 || size.y < 1)
        return;
    const float right = std::min(place.width, size.x * MostTilesInRow);
    const float top = std::min(place.height, size.y * MostTilesInRow);
    for (float y = 0; y < top; y += size.y)
        for (float x = 0; x < right; x += size.x) {
            // Cut in natural pixels, not squeezed: a width of 250 with tiles of 100 gives 100, 100
            // and 50.
            const Rect tile { 0, 0, std::min(size.x, right - x), std::min(size.y, top - y) };
            Pixels(sprite, tile, { place.x + x, place.y + y, tile.width, tile.height }, look);
        }
}

void Painter::Pixels(const ::Sprite& sprite, const Rect& pixels, const Rect& place, const Look& look)
{
    const ::Sprite::Shape& shape = sprite.GetShape();
    // The atlas leaves out empty edges.
    const Rect kept = pixels.Intersect(shape.trimmed);
    Texture* texture = sprite.GetTexture();
    // Pixels trimmed away leave a gap in the place: with 10 of 100 missing on the left, a place
    // 200 wide is drawn from 20 on.
    if (texture && !IsEmpty(kept))
        Picture(*texture, Carry(kept, pixels, place), Carry(kept, shape.trimmed, shape.uv), look);
}

void Painter::Slices(const ::Sprite& sprite, const Rect& place, const Look& look)
{
    const Borders& borders = sprite.GetShape().borders;
    // Corners keep their natural size where there is room, as both sets of cuts use the same
    // borders; only the middle cuts move apart.
    const auto fromX = Cuts(0, sprite.Size().x, borders.left, borders.right);
    const auto fromY = Cuts(0, sprite.Size().y, borders.bottom, borders.top);
    const auto toX = Cuts(place.x, place.width, borders.left, borders.right);
    const auto toY = Cuts(place.y, place.height, borders.bottom, borders.top);
    for (std::size_t y = 0; y < 3; ++y)
        for (std::size_t x = 0; x < 3; ++x) {
            const Rect slice = Rect::Between({ toX[x], toY[y] }, { toX[x + 1], toY[y + 1] });
            if (!IsEmpty(slice))
                Pixels(sprite, Rect::Between({ fromX[x], fromY[y] }, { fromX[x + 1], fromY[y + 1] }), slice,
                    look);
        }
}

// A fan around the middle of the whole picture.
void Painter::Pie(const ::Sprite& sprite, const Rect& place, const Look& look)
{
    const ::Sprite::Shape& shape = sprite.GetShape();
    Texture* texture = sprite.GetTexture();
    const Rect& kept = shape.trimmed;
    if (!texture || IsEmpty(kept) || look.pieAngle <= 0)
        return;
    const Vec2 middle = shape.size / 2;
    // The middle of the whole picture may lie in a trimmed part, where the texture has nothing for
    // it.
    const Vec2 center { std::clamp(middle.x, kept.x, kept.Max().x),
        std::clamp(middle.y, kept.y, kept.Max().y) };

    // At most the center, the start, four corners and the end. That makes five triangles, hence 15
    // indices below.
    std::array<PaintVertex, 7> fan;
    std::uint16_t count = 0;
    auto add = [&](Vec2 point) {
        fan[count++]
            = { Carry(point, { 0, 0, shape.size.x, shape.size.y }, place), Carry(point, kept, shape.uv), {} };
    };
    add(center);
    add(EdgePoint(kept, center, 0));
    // Clockwise from the upper right. In a square, a pie of 180 degrees passes the corners at 45
    // and 135, then ends at the middle of the lower edge: five points, three triangles.
    for (Vec2 corner :
        { kept.Max(), Vec2 { kept.Max().x, kept.y }, kept.Min(), Vec2 { kept.x, kept.Max().y } })
        if (Turn(corner - center) < look.pieAngle)
            add(corner);
    add(EdgePoint(kept, center, look.pieAngle));

    std::array<std::uint16_t, 15> indices;
    std::size_t used = 0;
    for (std::uint16_t i = 2; i < count; ++i)
        for (int vertex : { 0, i - 1, static_cast<int>(i) })
            indices[used++] = static_cast<std::uint16_t>(vertex);
    Mesh(*texture, { fan.data(), count }, { indices.data(), used }, look);
}
