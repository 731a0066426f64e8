#include "ui/ObjectLook.h"

#include "engine/draw/Drawable.h"
#include "engine/scene/Node.h"

// With a rectangle, a place is kept in relation to the anchors, so that it also holds on another screen.

void ObjectLook::Save(Node& node, Pictures changes)
{
    parent = node.Parent();
    place = node.HasRect() ? Vec3 { node.AnchoredPosition() } : node.LocalPosition();
    rotation = node.LocalEulerAngles();
    scale = node.LocalScale();
    isSaved = true;
    hasFaded = false;

    pictures.clear();
    group = changes == Pictures::Alpha ? node.Get<AlphaGroup>() : nullptr;
    groupAlpha = group ? group->Alpha() : 1;
    if (changes == Pictures::None)
        return;
    for (Drawable* drawable : node.GetAllInChildren<Drawable>(false))
        pictures.push_back({ drawable, drawable->GetColor().a });
}

void ObjectLook::Restore(Node& node)
{
    if (!isSaved)
        return;
    if (node.Parent() == parent && node.HasRect())
        node.SetAnchoredPosition(place.XY());
    else if (node.Parent() == parent)
        node.SetLocalPosition(place);
    node.SetLocalEulerAngles(rotation);
    node.SetLocalScale(scale);

    if (!hasFaded)
        return;
    if (group)
        group->SetAlpha(groupAlpha);
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetAlpha(picture.alpha);
}

void ObjectLook::SetAlpha(float alpha)
{
    hasFaded = true;
    if (group)
        return group->SetAlpha(alpha);
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetAlpha(alpha);
}

void ObjectLook::SetColor(const Color& color)
{
    hasFaded = true;
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetColor(color);
}

void ObjectLook::SetTint(const Color& color)
{
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetTint(color);
}
