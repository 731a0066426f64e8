/*
 * Takes down an object's place, rotation, scale and picture alphas in Save and writes them back in
 * Restore, with the changes of an animation in between. Two flags note whether the group or the
 * pictures were changed through this class, and Restore writes back only those alphas. Without a
 * Save, Restore does nothing.
 */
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
    hasGroupFaded = havePicturesFaded = false;

    // Save can run again for another animation, so the earlier pictures go even if none are asked
    // for now.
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
    // Below another parent the place is left as it is, while rotation and scale are still brought
    // back.
    if (node.Parent() == parent && node.HasRect())
        node.SetAnchoredPosition(place.XY());
    else if (node.Parent() == parent)
        node.SetLocalPosition(place);
    node.SetLocalEulerAngles(rotation);
    node.SetLocalScale(scale);

    if (hasGroupFaded && group)
        group->SetAlpha(groupAlpha);
    if (!havePicturesFaded)
        return; // they may have got another look meanwhile
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetAlpha(picture.alpha);
}

void ObjectLook::SetAlpha(float alpha)
{
    if (group) {
        hasGroupFaded = true;
        return group->SetAlpha(alpha);
    }
    havePicturesFaded = true;
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetAlpha(alpha);
}

void ObjectLook::SetColor(const Color& color)
{
    havePicturesFaded = true;
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetColor(color);
}

// A tint doesn't count as a fade, so on its own it doesn't make Restore write the alphas.
void ObjectLook::SetTint(const Color& color)
{
    for (const Picture& picture : pictures)
        if (picture.drawable)
            picture.drawable->SetTint(color);
}
