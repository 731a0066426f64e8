#pragma once

#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

// A component that can be seen. Inside a camera, the lower order is drawn first, equal orders in tree order.
class Drawable : public Component {
public:
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);
    const Color& GetColor() const { return look.color; }
    void SetColor(const Color& color) { look.color = color; }
    void SetAlpha(float alpha) { look.color.a = alpha; }
    // A second colour that the renderer multiplies in: how a widget shows that it can't be used.
    const Color& Tint() const { return tint; }
    void SetTint(const Color& newTint) { tint = newTint; }
    bool IsGrey() const { return look.grey > 0; }
    void SetGrey(bool isGrey) { look.grey = isGrey ? 1.f : 0.f; }

    // Draws in the space of its node. `shown` has the alpha of the groups around it worked in.
    virtual void Draw(Painter& painter, const Look& shown) = 0;
    // How it looks inside groups that have this alpha together.
    virtual Look Shown(float groupAlpha) const;
    // What it covers in the node's space, to leave out what no camera sees.
    virtual Rect Bounds() const = 0;
    // True while any enabled camera sees a part of it.
    bool IsVisible() const;

    void Describe(Fields& field) override;

protected:
    Look look;

private:
    Color tint;
    int sortingOrder = 0;
};

// Draws all below its node together, as one item of this order among the items around it.
// A canvas with an order of its own is the same thing.
class SortingGroup final : public Component {
public:
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);
    void Describe(Fields& field) override;

private:
    int sortingOrder = 0;
};

// One alpha for everything below its node; it can also close it to touches.
class AlphaGroup final : public Component {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float newAlpha) { alpha = newAlpha; }
    bool TakesTouches() const { return takesTouches; }
    void SetTakesTouches(bool takes) { takesTouches = takes; }
    void Describe(Fields& field) override;

private:
    float alpha = 1;
    bool takesTouches = true;
};
