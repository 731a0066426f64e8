#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

// A picture in a board's or a room's world. 100 pixels are `unitsPer100Pixels` units, around the sprite's
// pivot.
class SpriteRenderer final : public Drawable {
public:
    enum class Mode { Simple, Sliced, Tiled };

    Sprite* GetSprite() const { return sprite; }
    void SetSprite(Sprite* newSprite) { sprite = newSprite; }
    Mode GetMode() const { return mode; }
    // The drawn size in units when sliced or tiled; otherwise the natural size.
    Vec2 Size() const;
    void SetSize(Vec2 newSize) { size = newSize; }
    // Shows a dial's first `degrees`, clockwise from the top.
    void SetPieAngle(float degrees) { look.pieAngle = degrees; }

    void Draw(Painter& painter, const Look& shown) override;
    Look Shown(float groupAlpha) const override;
    Rect Bounds() const override;
    void Describe(Fields& field) override;

private:
    Ref<Sprite> sprite;
    Mode mode = Mode::Simple;
    Vec2 size;
    float unitsPer100Pixels = 1;
};
