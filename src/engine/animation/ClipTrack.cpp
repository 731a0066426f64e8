/*
 * Translates a track's property name into a setter for one node. FindClipTarget looks the name up
 * and calls a maker function, which returns the setter together with the object it depends on;
 * ClipPlayer checks that object before every call. Position and scale go through a ClipPose on the
 * node, so that clips change them relative to where the game has put them. The other properties
 * are simply overwritten.
 */
#include "engine/animation/ClipTrack.h"

#include "engine/animation/ClipPose.h"
#include "engine/draw/Drawable.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Graphic.h"

#include <map>

void ClipPose::Describe(Fields& field)
{
    field("x", x);
    field("y", y);
    field("scaleX", scaleX);
    field("scaleY", scaleY);
    field("scaleZ", scaleZ);
}

namespace {
// The place that the game sets: with a rectangle, the offset from its anchors.
Vec2 Place(const Node& node)
{
    return node.HasRect() ? node.AnchoredPosition() : node.LocalPosition().XY();
}

void SetPlace(Node& node, Vec2 place)
{
    if (node.HasRect())
        node.SetAnchoredPosition(place);
    else
        node.SetLocalPosition({ place, node.LocalPosition().z });
}

ClipTarget MoveX(Node& node)
{
    auto* pose = node.GetOrAdd<ClipPose>();
    return { pose, [pose, &node](float value) {
                const Vec2 now = Place(node);
                // With the node at 100, a value of 10 shows 110. Next frame it is still at 110, so
                // the base stays 100 and a value of 20 shows 120. If the game moves it to 300
                // meanwhile, that becomes the base. The first time, `shown` is NaN, which equals
                // nothing, so the current place is taken.
                pose->x.shown = pose->x.Base(now.x) + value;
                SetPlace(node, { pose->x.shown, now.y });
            } };
}

ClipTarget MoveY(Node& node)
{
    auto* pose = node.GetOrAdd<ClipPose>();
    return { pose, [pose, &node](float value) {
                const Vec2 now = Place(node);
                pose->y.shown = pose->y.Base(now.y) + value;
                SetPlace(node, { now.x, pose->y.shown });
            } };
}

ClipTarget Scale(Node& node, bool x, bool y, bool z)
{
    auto* pose = node.GetOrAdd<ClipPose>();
    return { pose, [=, &node](float value) {
                auto scaled = [value](bool isMeant, PosedNumber& posed, float now) {
                    // An axis that is not meant keeps its scale, and its base is left alone.
                    return isMeant ? posed.shown = posed.Base(now) * value : now;
                };
                const Vec3 now = node.LocalScale();
                node.SetLocalScale({ scaled(x, pose->scaleX, now.x), scaled(y, pose->scaleY, now.y),
                    scaled(z, pose->scaleZ, now.z) });
            } };
}

ClipTarget Turn(Node& node)
{
    return { &node, [&node](float value) {
                const Vec3 now = node.LocalEulerAngles();
                node.SetLocalEulerAngles({ now.x, now.y, value });
            } };
}

ClipTarget Show(Node& node)
{
    // Curves give numbers, so the switch is at one half; exactly 0.5 still hides.
    return { &node, [&node](float value) { node.SetActive(value > 0.5f); } };
}

ClipTarget Resize(Node& node, bool isWidth)
{
    return { &node, [&node, isWidth](float value) {
                const Vec2 size = node.LocalRect().Size();
                node.SetSize(isWidth ? Vec2 { value, size.y } : Vec2 { size.x, value });
            } };
}

ClipTarget Fade(Node& node)
{
    // A group goes before the node's own drawable. With neither, the object is null and ClipPlayer
    // drops the track without calling the setter.
    if (const auto group = node.Get<AlphaGroup>())
        return { group, [group](float value) { group->SetAlpha(value); } };
    const auto drawable = node.Get<Drawable>();
    return { drawable, [drawable](float value) { drawable->SetAlpha(value); } };
}

ClipTarget Fill(Node& node)
{
    const auto image = node.Get<Image>();
    return { image, [image](float value) { image->SetFillAmount(value); } };
}

using Find = ClipTarget (*)(Node&);
const std::map<std::string_view, Find> Properties {
    { "x", MoveX },
    { "y", MoveY },
    { "scale", [](Node& node) { return Scale(node, true, true, true); } },
    { "scaleX", [](Node& node) { return Scale(node, true, false, false); } },
    { "scaleY", [](Node& node) { return Scale(node, false, true, false); } },
    { "rotation", Turn },
    { "alpha", Fade },
    { "active", Show },
    { "width", [](Node& node) { return Resize(node, true); } },
    { "height", [](Node& node) { return Resize(node, false); } },
    { "fill", Fill },
};
}

ClipTarget FindClipTarget(Node& node, std::string_view property)
{
    auto found = Properties.find(property);
    return found == Properties.end() ? ClipTarget {} : found->second(node);
}
