/*
 * Sorting orders, looks and saved fields of what can be drawn. A new sorting order, of a drawable
 * or of a group, is reported to the draw order, while colour, grey and tint are read afresh by
 * each call of Shown.
 */
#include "engine/draw/Drawable.h"

#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/scene/Fields.h"

void Drawable::SetSortingOrder(int order)
{
    if (sortingOrder == order)
        return;
    sortingOrder = order;
    DrawOrder::Changed();
}

Look Drawable::Shown(float groupAlpha) const
{
    // A copy, so that group alphas don't pile up: 0.5 in a group of 0.5 gives 0.25 each time.
    Look shown = look;
    shown.color = look.color * tint;
    shown.color.a *= groupAlpha;
    return shown;
}

bool Drawable::IsVisible() const
{
    if (!IsActiveAndEnabled())
        return false;
    const Rect place = GetNode().ToWorld().Around(Bounds());
    return std::any_of(Camera::All().begin(), Camera::All().end(), [&](const Camera* camera) {
        return camera->Sees(GetNode().GetLayer()) && camera->SeenArea().Overlaps(place);
    });
}

void Drawable::Describe(Fields& field)
{
    field("color", look.color);
    field("grey", look.grey);
    field("sortingOrder", sortingOrder);
}

void SortingGroup::SetSortingOrder(int order)
{
    if (sortingOrder == order)
        return;
    sortingOrder = order;
    DrawOrder::Changed();
}

void SortingGroup::Describe(Fields& field)
{
    field("sortingOrder", sortingOrder);
}

void AlphaGroup::Describe(Fields& field)
{
    field("alpha", alpha);
    field("takesTouches", takesTouches);
}
