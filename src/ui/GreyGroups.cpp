/*
 * Switches the grey state of a whole subtree of pictures, with one template serving both Image and
 * SpriteRenderer.
 */
#include "ui/GreyGroups.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Graphic.h"

namespace {
template <class Picture> void SetGrey(const Node& root, bool isGrey)
{
    root.VisitTree(true, [isGrey](const Node& node) {
        // Nodes without such a picture are passed over, and the visit goes on below them.
        if (const auto picture = node.Get<Picture>())
            picture->SetGrey(isGrey);
        return true;
    });
}
}

void GreyImageGroup::ChangeToGrey()
{
    SetGrey<Image>(GetNode(), true);
}
void GreyImageGroup::ChangeToWhite()
{
    SetGrey<Image>(GetNode(), false);
}

void GreySpriteGroup::ChangeToGrey()
{
    SetGrey<SpriteRenderer>(GetNode(), true);
}
void GreySpriteGroup::ChangeToWhite()
{
    SetGrey<SpriteRenderer>(GetNode(), false);
}
