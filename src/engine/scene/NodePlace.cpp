#include "engine/scene/Node.h"
#include "engine/scene/NodeRect.h"
#include "engine/widgets/Layout.h"

#include <cmath>

namespace {
// Where the x and y axes point after turns about z, x and y, in this order, seen from the front.
Affine Turned(Vec3 degrees)
{
    if (degrees == Vec3 {})
        return {};
    const float sinZ = std::sin(degrees.z * DegreesToRadians), cosZ = std::cos(degrees.z * DegreesToRadians);
    if (degrees.x == 0 && degrees.y == 0)
        return { cosZ, sinZ, -sinZ, cosZ, 0, 0 };
    const float sinX = std::sin(degrees.x * DegreesToRadians), cosX = std::cos(degrees.x * DegreesToRadians);
    const float sinY = std::sin(degrees.y * DegreesToRadians), cosY = std::cos(degrees.y * DegreesToRadians);
    return { cosY * cosZ + sinY * sinX * sinZ, cosX * sinZ, -cosY * sinZ + sinY * sinX * cosZ, cosX * cosZ, 0,
        0 };
}

float Share(float part, float whole)
{
    return whole == 0 ? part : part / whole;
}
}

void Node::PlaceChanged()
{
    if (placeIsOld)
        return;
    placeIsOld = true;
    for (const auto& child : children)
        child->PlaceChanged();
}

void Node::RefreshPlace() const
{
    if (!placeIsOld)
        return;
    if (parent)
        parent->RefreshPlace();
    if (rect)
        PlaceRect();
    const Affine turned = Turned(localEulerAngles);
    const float x = localScale.x * pressedSize, y = localScale.y * pressedSize;
    const Affine local { turned.a * x, turned.b * x, turned.c * y, turned.d * y, localPosition.x,
        localPosition.y };
    toWorld = parent ? parent->toWorld * local : local;
    worldZ = parent ? parent->worldZ + localPosition.z * parent->worldScaleZ : localPosition.z;
    worldScaleZ = parent ? parent->worldScaleZ * localScale.z : localScale.z;
    placeIsOld = false;
}

// Where the pivot would lie without the layout's own offset. A parent without a rectangle counts as a point.
Vec2 Node::AnchorPoint() const
{
    const Rect around = parent ? parent->LocalRect() : Rect {};
    const RectLayout& layout = rect->layout;
    return around.Min()
        + (layout.anchorMin + (layout.anchorMax - layout.anchorMin) * layout.pivot) * around.Size();
}

void Node::PlaceRect() const
{
    const Vec2 around = parent && parent->rect ? parent->rect->local.Size() : Vec2 {};
    const RectLayout& layout = rect->layout;
    const Vec2 size = (layout.anchorMax - layout.anchorMin) * around + layout.size;
    const Vec2 corner = Vec2 {} - size * layout.pivot;
    rect->local = { corner.x, corner.y, size.x, size.y };
    localPosition = { AnchorPoint() + layout.position, localPosition.z };
}

const Affine& Node::ToWorld() const
{
    RefreshPlace();
    return toWorld;
}

Vec3 Node::LocalPosition() const
{
    if (rect)
        RefreshPlace();
    return localPosition;
}

void Node::SetLocalPosition(Vec3 position)
{
    if (rect) {
        if (localPosition.z != position.z)
            PlaceChanged();
        localPosition.z = position.z;
        SetAnchoredPosition(position.XY() - AnchorPoint());
        return;
    }
    if (localPosition == position)
        return;
    localPosition = position;
    PlaceChanged();
}

Vec3 Node::Position() const
{
    RefreshPlace();
    return { toWorld.tx, toWorld.ty, worldZ };
}

void Node::SetPosition(Vec3 position)
{
    SetLocalPosition(parent ? parent->WorldToLocal(position) : position);
}

void Node::SetLocalEulerAngles(Vec3 angles)
{
    if (localEulerAngles == angles)
        return;
    localEulerAngles = angles;
    PlaceChanged();
}

float Node::Rotation() const
{
    float degrees = 0;
    for (const Node* node = this; node; node = node->parent)
        degrees += node->localEulerAngles.z;
    return degrees;
}

void Node::SetRotation(float degrees)
{
    SetLocalEulerAngles(
        { localEulerAngles.x, localEulerAngles.y, degrees - (parent ? parent->Rotation() : 0) });
}

void Node::SetLocalScale(Vec3 scale)
{
    if (localScale == scale)
        return;
    localScale = scale;
    PlaceChanged();
}

void Node::SetPressedSize(float size)
{
    if (pressedSize == size)
        return;
    pressedSize = size;
    PlaceChanged();
}

Vec3 Node::WorldScale() const
{
    Vec3 scale = localScale;
    for (const Node* node = parent; node; node = node->parent)
        scale = { scale.x * node->localScale.x, scale.y * node->localScale.y, scale.z * node->localScale.z };
    return scale;
}

Vec3 Node::LocalToWorld(Vec3 point) const
{
    return { ToWorld()(point.XY()), worldZ + point.z * worldScaleZ };
}

Vec3 Node::WorldToLocal(Vec3 point) const
{
    return { ToWorld().Inverse()(point.XY()), worldScaleZ == 0 ? 0 : (point.z - worldZ) / worldScaleZ };
}

void Node::SetParentKeepingWorld(Node* newParent)
{
    const Vec3 position = Position();
    const Vec3 scale = WorldScale();
    const float rotation = Rotation();
    if (!MoveTo(newParent))
        return;
    // Below a parent that is shrunk to nothing, the node keeps its size for when the parent grows.
    const Vec3 around = parent ? parent->WorldScale() : OneVec;
    SetLocalScale({ Share(scale.x, around.x), Share(scale.y, around.y), Share(scale.z, around.z) });
    SetRotation(rotation);
    SetPosition(position);
    UpdateActivity();
}

const RectLayout& Node::GetRectLayout() const
{
    static const RectLayout none;
    return rect ? rect->layout : none;
}

void Node::SetRectLayout(const RectLayout& layout)
{
    if (!rect)
        rect = std::make_unique<RectBox>();
    else if (rect->layout == layout)
        return;
    RectLayout moved = rect->layout;
    moved.position = layout.position;
    const bool onlyMoves = moved == layout;
    rect->layout = layout;
    PlaceChanged();
    if (inScene && !onlyMoves)
        Layout::Changed(*this);
}

void Node::SetAnchoredPosition(Vec2 position)
{
    RectLayout layout = GetRectLayout();
    layout.position = position;
    SetRectLayout(layout);
}

void Node::SetSizeDelta(Vec2 size)
{
    RectLayout layout = GetRectLayout();
    layout.size = size;
    SetRectLayout(layout);
}

void Node::SetSize(Vec2 size)
{
    const RectLayout& layout = GetRectLayout();
    const Vec2 around = parent ? parent->LocalRect().Size() : Vec2 {};
    SetSizeDelta(size - (layout.anchorMax - layout.anchorMin) * around);
}

Rect Node::LocalRect() const
{
    if (!rect)
        return {};
    RefreshPlace();
    return rect->local;
}
