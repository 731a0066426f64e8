/*
 * Draws a sprite around its pivot, at its natural size or sliced or tiled to a size that was set.
 * Bounds builds on Size, and Draw on Bounds, so what is drawn and what is reported agree. For
 * borders and tiles, Draw moves the painter into a space whose unit is one sprite pixel.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/scene/Fields.h"

Vec2 SpriteRenderer::Size() const
{
    if (mode != Mode::Simple)
        return size;
    return sprite ? sprite->Size() * (unitsPer100Pixels / 100) : Vec2 {};
}

Rect SpriteRenderer::Bounds() const
{
    if (!sprite)
        return {};
    const Vec2 drawn = Size();
    // The pivot is a share of the size: 0.5, 0.5 in a drawn size of 4 × 2 puts the corner at -2,
    // -1.
    const Vec2 corner = Vec2 {} - sprite->GetShape().pivot * drawn;
    return { corner.x, corner.y, drawn.x, drawn.y };
}

// A grey sprite's own alpha does not count: the game gives it 0.
Look SpriteRenderer::Shown(float groupAlpha) const
{
    Look shown = Drawable::Shown(groupAlpha);
    if (IsGrey())
        shown.color.a = groupAlpha;
    return shown;
}

void SpriteRenderer::Draw(Painter& painter, const Look& shown)
{
    if (!sprite)
        return;
    const Rect place = Bounds();
    if (mode == Mode::Simple)
        return painter.Sprite(*sprite, place, shown);

    // Borders and tiles are as wide as their pixels.
    const float scale = unitsPer100Pixels / 100;
    // The bounds are divided by it below.
    if (scale <= 0)
        return;
    painter.SetSpace(GetNode().ToWorld() * Affine { scale, 0, 0, scale, 0, 0 });
    // At a scale of 0.01, 2 units become 200 pixels.
    const Rect pixels = Rect::Between(place.Min() / scale, place.Max() / scale);
    if (mode == Mode::Sliced)
        painter.Sprite(*sprite, pixels, shown, true);
    else
        painter.SpriteTiles(*sprite, pixels, shown);
}

void SpriteRenderer::Describe(Fields& field)
{
    Drawable::Describe(field);
    field("sprite", sprite);
    field("mode", mode, { "simple", "sliced", "tiled" });
    field("size", size);
    field("unitsPer100Pixels", unitsPer100Pixels);
    field("pieAngle", look.pieAngle);
}
