#include "engine/widgets/Scrollbar.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/HitTest.h"
#include "engine/widgets/ScrollView.h"

void Scrollbar::SetValue(float newValue)
{
    newValue = Clamp01(newValue);
    if (value == newValue)
        return;
    value = newValue;
    PlaceHandle();
    valueChanged(value);
}

void Scrollbar::OnPointerDown(const PointerEvent& event)
{
    Follow(event.screen);
}
void Scrollbar::OnDrag(const PointerEvent& event)
{
    Follow(event.screen);
}
void Scrollbar::OnEnable()
{
    PlaceHandle();
}

// The handle's middle goes to the finger.
void Scrollbar::Follow(Vec2 screen)
{
    const Rect bar = GetNode().LocalRect();
    const Vec2 local = ScreenToLocal(GetNode(), screen) - bar.Min();
    const float share = isVertical ? local.y / bar.height : local.x / bar.width;
    if (size >= 1)
        return;
    SetValue((share - size / 2) / (1 - size));
    if (!view)
        return;
    Vec2 position = view->NormalizedPosition();
    (isVertical ? position.y : position.x) = value;
    view->SetNormalizedPosition(position);
}

void Scrollbar::OnLateUpdate()
{
    if (!view)
        return;
    const Vec2 position = view->NormalizedPosition();
    SetValue(isVertical ? position.y : position.x);
}

void Scrollbar::PlaceHandle()
{
    if (!handle)
        return;
    RectLayout layout = handle->GetRectLayout();
    float Vec2::*axis = isVertical ? &Vec2::y : &Vec2::x;
    layout.anchorMin.*axis = value * (1 - size);
    layout.anchorMax.*axis = layout.anchorMin.*axis + size;
    layout.position.*axis = layout.size.*axis = 0;
    handle->SetRectLayout(layout);
}

void Scrollbar::Describe(Fields& field)
{
    field("value", value);
    field("size", size);
    field("vertical", isVertical);
    field("handle", handle);
    field("view", view);
}
