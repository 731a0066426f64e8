#include "engine/widgets/ScrollViewPageDragger.h"

#include "engine/input/Input.h"
#include "engine/widgets/FindHandler.h"
#include "engine/widgets/PageView.h"

namespace {
Node* FindViewAlong(Node* touched, Vec2 axis)
{
    if (axis.Length() <= Input::TapRange())
        return nullptr;
    return FindHandler(touched, [axis](const PointerHandler& handler) { return handler.WantsDrag(axis); });
}
}

// By the axis along which the finger has gone furthest: up or down when they are equal.
Node* ScrollViewPageDragger::FindView(Node* touched, Vec2 way)
{
    const Vec2 sideways { way.x, 0 }, upright { 0, way.y };
    if (std::abs(way.x) > std::abs(way.y)) {
        Node* view = FindViewAlong(touched, sideways);
        return view ? view : FindViewAlong(touched, upright);
    }
    if (Node* list = FindViewAlong(touched, upright))
        return list;
    // A row of cards may be pulled askew, but no page turns by that.
    Node* row = FindViewAlong(touched, sideways);
    return row && row->Get<PageView>() ? nullptr : row;
}
