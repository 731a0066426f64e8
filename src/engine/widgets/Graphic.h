#pragma once

#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

// Something drawn into its node's rectangle. While it takes touches, what lies behind it gets none.
class Graphic : public Drawable {
public:
    bool TakesTouches() const { return takesTouches; }
    void SetTakesTouches(bool takes) { takesTouches = takes; }
    // Whether a point of the node's space, inside its rectangle, counts as on it.
    virtual bool IsHit(Vec2 local) const { return true; }
    // What layouts give it when nothing else is said.
    virtual Vec2 PreferredSize() const { return {}; }

    Rect Bounds() const override;
    void Describe(Fields& field) override;

protected:
    bool takesTouches = true;
};

// A picture in a rectangle. Without a sprite it is a plain area of its colour.
class Image final : public Graphic {
public:
    enum class Type { Simple, Sliced, Tiled, Filled };
    enum class Fill { Horizontal, Vertical, Radial };

    Sprite* GetSprite() const { return sprite; }
    void SetSprite(Sprite* newSprite);
    void SetType(Type newType) { type = newType; }
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount) { fillAmount = Clamp01(amount); }
    void SetNativeSize();

    void Draw(Painter& painter, const Look& shown) override;
    Vec2 PreferredSize() const override;
    void Describe(Fields& field) override;

private:
    Rect Place() const;

    Ref<Sprite> sprite;
    Type type = Type::Simple;
    Fill fill = Fill::Horizontal;
    bool fillFromEnd = false; // from the right or the top
    bool keepAspect = false;
    float fillAmount = 1;
    bool hadSprite = false; // one whose content was unloaded leaves nothing, not an area
};

// Clips everything below its node to the node's rectangle.
class Mask final : public Component { };
