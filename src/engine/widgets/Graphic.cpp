#include "engine/widgets/Graphic.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Layout.h"

Rect Graphic::Bounds() const
{
    return GetNode().LocalRect();
}

void Graphic::Describe(Fields& field)
{
    Drawable::Describe(field);
    field("takesTouches", takesTouches);
}

void Image::SetSprite(Sprite* newSprite)
{
    const Vec2 before = PreferredSize();
    sprite = newSprite;
    hadSprite = false;
    if (PreferredSize() != before)
        Layout::Changed(GetNode());
}

void Image::SetNativeSize()
{
    if (sprite)
        GetNode().SetSize(sprite->Size());
}

Vec2 Image::PreferredSize() const
{
    if (!sprite)
        return {};
    if (type == Type::Simple || type == Type::Filled)
        return sprite->Size();
    const Borders& borders = sprite->GetShape().borders;
    return { borders.left + borders.right, borders.bottom + borders.top };
}

// The node's rectangle, or the largest one in it that has the sprite's proportions.
Rect Image::Place() const
{
    const Rect room = GetNode().LocalRect();
    if (!keepAspect || !sprite || sprite->Size().x <= 0 || sprite->Size().y <= 0)
        return room;
    const Vec2 natural = sprite->Size();
    const Vec2 size = natural * std::min(room.width / natural.x, room.height / natural.y);
    const Vec2 corner = room.Center() - size / 2;
    return { corner.x, corner.y, size.x, size.y };
}

void Image::Draw(Painter& painter, const Look& shown)
{
    if (!sprite) {
        if (!hadSprite)
            painter.Picture(Texture::White(), Bounds(), { 0, 0, 1, 1 }, shown);
        return;
    }
    hadSprite = true;
    const Rect place = Place();
    if (type != Type::Filled) {
        if (type == Type::Tiled)
            painter.SpriteTiles(*sprite, place, shown);
        else
            painter.Sprite(*sprite, place, shown, type == Type::Sliced);
        return;
    }
    if (fill == Fill::Radial) {
        Look dial = shown;
        dial.pieAngle = fillAmount * 360;
        return painter.Sprite(*sprite, place, dial);
    }
    Rect part { 0, 0, 1, 1 };
    (fill == Fill::Horizontal ? part.width : part.height) = fillAmount;
    if (fillFromEnd)
        (fill == Fill::Horizontal ? part.x : part.y) = 1 - fillAmount;
    if (sprite->GetShape().borders.IsNone())
        return painter.SpritePart(*sprite, place, part, shown);
    // With borders, as progress bars have, its ends stay as they are at any amount.
    const Vec2 corner = place.Min() + part.Min() * place.Size(), size = part.Size() * place.Size();
    painter.Sprite(*sprite, { corner.x, corner.y, size.x, size.y }, shown, true);
}

void Image::Describe(Fields& field)
{
    Graphic::Describe(field);
    field("sprite", sprite);
    field("type", type, { "simple", "sliced", "tiled", "filled" });
    field("fill", fill, { "horizontal", "vertical", "radial" });
    field("fillFromEnd", fillFromEnd);
    field("fillAmount", fillAmount);
    field("keepAspect", keepAspect);
}
