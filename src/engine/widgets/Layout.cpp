#include "engine/widgets/Layout.h"

#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Arrangement.h"

#include <unordered_set>
#include <vector>

namespace {
std::vector<Ref<Node>> changed;
bool isLayingOut = false;

void Arrange(Node& node)
{
    isLayingOut = true;
    Arrangement::Apply(node);
    isLayingOut = false;
}

// A node's size can change that of the groups around it, up to the first parent that is none.
Node* TopOfLayout(Node* node)
{
    while (node->Parent() && Arrangement::IsLaidOut(*node->Parent()))
        node = node->Parent();
    return node;
}

bool HasParentIn(const std::unordered_set<Node*>& nodes, const Node& node)
{
    for (Node* parent = node.Parent(); parent; parent = parent->Parent())
        if (nodes.contains(parent))
            return true;
    return false;
}
}

void Layout::Changed(Node& node)
{
    if (isLayingOut || (!changed.empty() && changed.back() == &node))
        return;
    changed.push_back(&node);
}

void Layout::Rebuild(Node* node)
{
    if (node)
        Arrange(*TopOfLayout(node));
}

void Layout::Settle(Node* node)
{
    const auto isThere = [node](const Ref<Node>& waiting) { return waiting && waiting->IsInside(node); };
    if (std::erase_if(changed, isThere) > 0)
        Rebuild(node);
}

void Layout::RunFrame()
{
    if (changed.empty())
        return;
    // A hidden tree is laid out when it is shown, which is a change, too.
    std::unordered_set<Node*> tops;
    for (const Ref<Node>& node : changed)
        if (node)
            if (Node* top = TopOfLayout(node); top->IsActiveInHierarchy())
                tops.insert(top);
    changed.clear();
    for (Node* top : tops)
        if (!HasParentIn(tops, *top))
            Arrange(*top);
}

void LayoutElement::SetPreferredSize(Vec2 size)
{
    if (preferredSize == size)
        return;
    preferredSize = size;
    Layout::Changed(GetNode());
}

void LayoutElement::Describe(Fields& field)
{
    field("preferredSize", preferredSize);
    field("flexible", flexible);
    field("ignored", ignored);
    field("yields", yields);
}

Vec2 LayoutGroup::PreferredSize() const
{
    return { Arrangement::PreferredSize(*this, Arrangement::Horizontal),
        Arrangement::PreferredSize(*this, Arrangement::Vertical) };
}

void LayoutGroup::ChangeSides()
{
    std::swap(left, right);
    align.x = 1 - align.x;
    if (direction == Direction::Row)
        reverse = !reverse;
    Layout::Changed(GetNode());
}

void LayoutGroup::OnEnable()
{
    Layout::Changed(GetNode());
}

void LayoutGroup::Describe(Fields& field)
{
    field("direction", direction, { "row", "column", "grid" });
    field("spacing", spacing);
    field("cell", cell);
    field("columns", columns);
    field("left", left);
    field("right", right);
    field("top", top);
    field("bottom", bottom);
    field("align", align);
    field("sizeWidth", sizeWidth);
    field("sizeHeight", sizeHeight);
    field("reverse", reverse);
    field("shrinks", shrinks);
}

void FitContent::Describe(Fields& field)
{
    field("width", width);
    field("height", height);
    field("fillsParent", fillsParent);
}
