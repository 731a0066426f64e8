/*
 * Sizes and places nodes by their groups, elements and content, one axis at a time. Apply goes
 * through the whole tree for widths and then again for heights, because the height of wrapped text
 * or of a grid depends on a width that must be settled. On each axis a node first fits its own
 * size, then places its children, then descends into them. Wanted sizes are gathered from below:
 * PreferredSize, SizeInGroup and ContentSize call each other down through nested groups.
 */
#include "engine/widgets/Arrangement.h"

#include "engine/scene/Node.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Layout.h"

#include <numeric>

namespace {
float& Along(Vec2& v, Arrangement::Axis axis)
{
    return axis == Arrangement::Horizontal ? v.x : v.y;
}
float Along(const Vec2& v, Arrangement::Axis axis)
{
    return axis == Arrangement::Horizontal ? v.x : v.y;
}

template <class T> T* Enabled(const Node& node)
{
    T* found = node.Get<T>();
    return found && found->IsEnabled() ? found : nullptr;
}

// Children that take no part get neither room nor spacing, but Apply still descends into the
// active ones.
bool TakesPart(const Node& child)
{
    if (!child.IsActive() || !child.HasRect())
        return false;
    const auto* element = Enabled<LayoutElement>(child);
    return !element || !element->IsIgnored();
}

template <class Visit> void ForEachPart(const Node& parent, const Visit& visit)
{
    for (const auto& child : parent.Children())
        if (TakesPart(*child))
            visit(*child);
}

int CountParts(const Node& parent)
{
    int count = 0;
    ForEachPart(parent, [&count](const Node&) { ++count; });
    return count;
}

float FlexibleShare(const Node& child, Arrangement::Axis axis)
{
    const auto* element = Enabled<LayoutElement>(child);
    return element ? Along(element->Flexible(), axis) : 0;
}

bool Yields(const Node& child)
{
    const auto* element = Enabled<LayoutElement>(child);
    return element && element->Yields();
}

bool FitsItsContent(const Node& node, Arrangement::Axis axis)
{
    const auto* fit = Enabled<FitContent>(node);
    return fit && (axis == Arrangement::Horizontal ? fit->width : fit->height);
}

// How large what is in a node wants to be: the children of its group, its text or its picture.
float ContentSize(const Node& node, Arrangement::Axis axis)
{
    if (const auto* group = Enabled<LayoutGroup>(node))
        return Arrangement::PreferredSize(*group, axis);
    const auto* graphic = Enabled<Graphic>(node);
    const float preferred = graphic ? Along(graphic->PreferredSize(), axis) : 0;
    // Without a graphic, or with one that wants nothing, the node keeps its present size.
    return preferred > 0 ? preferred : Along(node.LocalRect().Size(), axis);
}

// How large a node becomes that fits its content.
float FittingSize(const Node& node, Arrangement::Axis axis)
{
    const float size = ContentSize(node, axis);
    // Only for nodes that passed FitsItsContent, as the component is not checked here. The parent
    // has its size already: if it is 800 and to be filled, content of 500 gives 800 and content of
    // 900 gives 900.
    return node.Get<FitContent>()->fillsParent && node.Parent()
        ? std::max(size, Along(node.Parent()->LocalRect().Size(), axis))
        : size;
}

void SetSizeAlong(Node& node, Arrangement::Axis axis, float size)
{
    Vec2 whole = node.LocalRect().Size();
    if (Along(whole, axis) == size)
        return;
    Along(whole, axis) = size;
    node.SetSize(whole);
}

// Puts a child's lower or left edge at a distance from the upper left corner of its parent.
void Place(Node& child, Arrangement::Axis axis, float start, float size)
{
    RectLayout layout = child.GetRectLayout();
    const float corner = axis == Arrangement::Horizontal ? 0.f : 1.f;
    Along(layout.anchorMin, axis) = Along(layout.anchorMax, axis) = corner;
    Along(layout.size, axis) = size;
    // The position is that of the pivot: start 10, size 100 and pivot 0.5 give 60.
    Along(layout.position, axis) = start + size * Along(layout.pivot, axis);
    child.SetRectLayout(layout);
}
}

bool Arrangement::IsLaidOut(const Node& node)
{
    return Enabled<LayoutGroup>(node) || Enabled<FitContent>(node);
}

void Arrangement::Apply(Node& node)
{
    Apply(node, Horizontal);
    Apply(node, Vertical);
}

void Arrangement::Apply(Node& node, Axis axis)
{
    if (FitsItsContent(node, axis))
        SetSizeAlong(node, axis, FittingSize(node, axis));
    if (const auto* group = Enabled<LayoutGroup>(node))
        PlaceChildren(*group, axis);
    for (const auto& child : node.Children())
        if (child->IsActive())
            Apply(*child, axis);
}

float Arrangement::SizeInGroup(const LayoutGroup& group, const Node& child, Axis axis)
{
    const auto* element = Enabled<LayoutElement>(child);
    // A preferred size of 0 counts; a negative one means that none is set.
    if (element && Along(element->PreferredSize(), axis) >= 0)
        return Along(element->PreferredSize(), axis);
    const bool sizesChildren = axis == Horizontal ? group.sizeWidth : group.sizeHeight;
    if (sizesChildren || FitsItsContent(child, axis))
        return ContentSize(child, axis);
    return Along(child.LocalRect().Size(), axis);
}

float Arrangement::PreferredSize(const LayoutGroup& group, Axis axis)
{
    const float padding = axis == Horizontal ? group.left + group.right : group.top + group.bottom;
    if (group.direction == LayoutGroup::Direction::Grid)
        return padding + GridSize(group, axis);

    // True for a row's width and a column's height, where sizes add up. Across, the largest child
    // decides.
    const bool isAlong = (group.direction == LayoutGroup::Direction::Row) == (axis == Horizontal);
    const Node& node = group.GetNode();
    float size = 0;
    ForEachPart(node, [&](const Node& child) {
        const float wanted = SizeInGroup(group, child, axis);
        size = isAlong ? size + wanted : std::max(size, wanted);
    });
    // Three children of 100 with spacing 10 and paddings of 20 want 300 + 20 + 40 = 360. The max
    // keeps an empty group from counting a negative gap.
    if (isAlong)
        size += Along(group.spacing, axis) * static_cast<float>(std::max(0, CountParts(node) - 1));
    return padding + size;
}

void Arrangement::PlaceChildren(const LayoutGroup& group, Axis axis)
{
    if (group.direction == LayoutGroup::Direction::Grid)
        PlaceInGrid(group, axis);
    else if ((group.direction == LayoutGroup::Direction::Row) == (axis == Horizontal))
        PlaceAlong(group, axis);
    else
        PlaceAcross(group, axis);
}

// Along the row or column: one after the other, with the room that is left shared by the flexible ones.
void Arrangement::PlaceAlong(const LayoutGroup& group, Axis axis)
{
    Node& parent = group.GetNode();
    const float whole = Along(parent.LocalRect().Size(), axis), wanted = PreferredSize(group, axis);
    const float room = whole - wanted;
    // The scale applies to the whole group: 300 where 400 are wanted gives 0.75. Once there is
    // room again, it returns to 1.
    if (group.shrinks)
        parent.SetLocalScale(room < 0 ? whole / wanted : 1);
    float flexible = 0, yielding = 0;
    ForEachPart(parent, [&](const Node& child) {
        flexible += FlexibleShare(child, axis);
        yielding += Yields(child) ? SizeInGroup(group, child, axis) : 0;
    });
    // With 60 left over and shares of 1 and 2, `shared` is 20 and the children grow by 20 and 40.
    const float shared = flexible > 0 ? std::max(0.f, room) / flexible : 0;
    // If 50 are missing and the yielding children want 200 together, each keeps 0.75 of its size.
    const float kept = yielding > 0 ? std::clamp(1 + room / yielding, 0.f, 1.f) : 1; // of those that yield
    // What flexible and yielding children have not taken up. It is negative if the children still
    // stick out, and the alignment then decides on which side.
    const float rest = room - shared * flexible + (1 - kept) * yielding;

    // Columns run downwards, from the upper edge.
    const bool isRow = axis == Horizontal;
    const float way = isRow ? 1.f : -1.f;
    float at = isRow ? group.left + rest * group.align.x : -group.top - rest * (1 - group.align.y);
    const auto placeNext = [&](Node& child) {
        const float size = SizeInGroup(group, child, axis) * (Yields(child) ? kept : 1)
            + shared * FlexibleShare(child, axis);
        // In a column `at` is the upper edge, while Place wants the lower one: -10 with size 50
        // gives -60, and with spacing 5 the next child starts at -65.
        Place(child, axis, isRow ? at : at - size, size);
        at += way * (size + Along(group.spacing, axis));
    };

    const auto& children = parent.Children();
    for (std::size_t i = 0; i < children.size(); ++i) {
        Node& child = *children[group.reverse ? children.size() - 1 - i : i];
        if (TakesPart(child))
            placeNext(child);
    }
}

// Across it: each on its own within the room between the paddings.
void Arrangement::PlaceAcross(const LayoutGroup& group, Axis axis)
{
    Node& parent = group.GetNode();
    const bool isWidth = axis == Horizontal;
    const float padding = isWidth ? group.left + group.right : group.top + group.bottom;
    const float whole = Along(parent.LocalRect().Size(), axis);
    ForEachPart(parent, [&](Node& child) {
        // Across the group a share above 0 fills the room, whatever its amount.
        const bool fills = FlexibleShare(child, axis) > 0;
        const float size = fills ? whole - padding : SizeInGroup(group, child, axis);
        const float start = (whole - padding - size) * Along(group.align, axis);
        // Heights are measured from the lower padding and then turned into a distance from the
        // top: in 100 with paddings of 10, a centred child of 40 has a start of 20 and goes to 10
        // + 20 - 100 = -70.
        Place(child, axis, isWidth ? group.left + start : group.bottom + start - whole, size);
    });
}

int Arrangement::GridColumns(const LayoutGroup& group)
{
    if (group.columns > 0)
        return group.columns;
    // n columns have n - 1 gaps, so one spacing is added: without paddings, a width of 320 with
    // cells of 100 and spacing 10 gives 330 / 110 = 3.
    const float room = group.GetNode().LocalRect().width - group.left - group.right + group.spacing.x;
    const float pitch = group.cell.x + group.spacing.x;
    // A little tolerance: a width that was made for n columns must hold n.
    return pitch > 0 ? std::max(1, static_cast<int>(room / pitch + 0.001f)) : 1;
}

float Arrangement::GridSize(const LayoutGroup& group, Axis axis)
{
    const int count = CountParts(group.GetNode());
    if (count == 0)
        return 0;
    const int columns = GridColumns(group);
    // A width counts no more columns than there are children. Heights round up: 7 children in 3
    // columns need 3 lines.
    const int lines = axis == Horizontal ? std::min(count, columns) : (count + columns - 1) / columns;
    return static_cast<float>(lines) * (Along(group.cell, axis) + Along(group.spacing, axis))
        - Along(group.spacing, axis);
}

void Arrangement::PlaceInGrid(const LayoutGroup& group, Axis axis)
{
    Node& parent = group.GetNode();
    const int columns = GridColumns(group);
    const float pitch = Along(group.cell, axis) + Along(group.spacing, axis);
    const float rest = Along(parent.LocalRect().Size(), axis) - PreferredSize(group, axis);
    // Children are visited in their own order either way. In reverse the index counts down, so the
    // last child gets the first cell.
    int index = group.reverse ? CountParts(parent) - 1 : 0;
    ForEachPart(parent, [&](Node& child) {
        const float size = Along(group.cell, axis);
        if (axis == Horizontal)
            Place(child, axis,
                group.left + rest * group.align.x + static_cast<float>(index % columns) * pitch, size);
        else
            Place(child, axis,
                -group.top - rest * (1 - group.align.y) - static_cast<float>(index / columns) * pitch - size,
                size);
        index += group.reverse ? -1 : 1;
    });
}
