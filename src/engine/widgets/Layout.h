#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

class Node;

// What a node asks of the layout above it. Negative values leave it to the node's size.
class LayoutElement final : public Component {
public:
    Vec2 PreferredSize() const { return preferredSize; }
    void SetPreferredSize(Vec2 size);
    bool IsIgnored() const { return ignored; }
    bool Yields() const { return yields; }
    Vec2 Flexible() const { return flexible; }
    void Describe(Fields& field) override;

private:
    Vec2 preferredSize { -1, -1 };
    Vec2 flexible; // share of the room that is left
    bool ignored = false;
    bool yields = false; // becomes smaller when a row or column is too short for what is in it
};

// Places the active children of its node: in a row, a column or a grid, in sibling order.
class LayoutGroup final : public Component {
public:
    enum class Direction { Row, Column, Grid };

    // The room that its children take, with spacing and padding.
    Vec2 PreferredSize() const;
    Direction GetDirection() const { return direction; }
    Vec2 Spacing() const { return spacing; }
    void ChangeSides(); // left and right
    void OnEnable() override;
    void Describe(Fields& field) override;

private:
    friend class Layout;
    friend class Arrangement;
    Direction direction = Direction::Row;
    Vec2 spacing;
    Vec2 cell; // of a grid; columns follow from the width
    int columns = 0;
    float left = 0, right = 0, top = 0, bottom = 0; // padding
    Vec2 align { 0, 1 }; // where the children lie in the room: 0 left or lower, 1 right or upper
    bool sizeWidth = false, sizeHeight = false; // gives the children their preferred sizes
    bool reverse = false;
    bool shrinks = false; // a row that is too long for its node becomes smaller as a whole
};

// Makes its node as large as what is in it: a text, or the children of a layout group.
class FitContent final : public Component {
public:
    void Describe(Fields& field) override;
    bool width = true;
    bool height = true;
    bool fillsParent = false; // and never smaller than its parent
};

// The root of a screen's widgets. Scales them so that the design's 1080 × 2400 fit, and fills the camera's
// view.
class UIRoot final : public Component {
public:
    // The size of the screen in design pixels.
    Vec2 Size() const;
    void SetDesignSize(Vec2 size);
    // 0 fits the design's width, 1 its height.
    void SetMatch(float widthOrHeight);
    void OnEnable() override;
    void OnLateUpdate() override;
    void Describe(Fields& field) override;

private:
    Vec2 designSize { 1080, 2400 };
    float match = 1;
};

class Layout {
public:
    // To be called when a node's size, activity, family or content has changed, but not for mere movement:
    // what depends on it is laid out at the end of the frame.
    static void Changed(Node& node);
    // Lays out now all at and below a node, hidden or not, instead of at the end of the frame.
    static void Rebuild(Node* node);
    // The same, but only when something there has changed.
    static void Settle(Node* node);
    // The end-of-frame pass over everything that has changed.
    static void RunFrame();
};
