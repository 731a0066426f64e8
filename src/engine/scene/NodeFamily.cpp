#include "engine/core/Log.h"
#include "engine/core/Missing.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layout.h"

#include <algorithm>
#include <limits>

std::vector<std::unique_ptr<Node>>* Node::Siblings() const
{
    if (parent)
        return &parent->children;
    return isRoot ? &Scene::OwnRoots() : nullptr;
}

void Node::Join(std::unique_ptr<Node> own, Node* newParent)
{
    parent = newParent;
    isRoot = !parent;
    (parent ? parent->children : Scene::OwnRoots()).push_back(std::move(own));
    PlaceChanged();
}

std::unique_ptr<Node> Node::LeaveFamily()
{
    auto* siblings = Siblings();
    if (!siblings)
        return nullptr;
    auto place = siblings->begin() + SiblingIndex();
    std::unique_ptr<Node> own = std::move(*place);
    siblings->erase(place);
    if (parent && inScene)
        Layout::Changed(*parent);
    parent = nullptr;
    isRoot = false;
    Scene::TreeChanged();
    return own;
}

// False when the node stays where it is.
bool Node::MoveTo(Node* newParent)
{
    if (!IsAlive() || ending || newParent == parent)
        return false;
    if (newParent && newParent->IsInside(this)) {
        Log::Error("{} cannot move below itself", Path());
        return false;
    }
    if (newParent && !newParent->IsAlive()) {
        Log::Error("{} was moved to a destroyed parent and ends with it", Path());
        Destroy();
        return false;
    }
    Join(LeaveFamily(), newParent);
    return true;
}

void Node::SetParentKeepingLocal(Node* newParent)
{
    if (MoveTo(newParent))
        UpdateActivity();
}

Node* Node::Child(int index) const
{
    return index >= 0 && index < ChildCount() ? children[static_cast<std::size_t>(index)].get() : nullptr;
}

int Node::SiblingIndex() const
{
    const auto* siblings = Siblings();
    if (!siblings)
        return 0;
    auto found = std::find_if(
        siblings->begin(), siblings->end(), [this](const auto& node) { return node.get() == this; });
    return static_cast<int>(found - siblings->begin());
}

void Node::SetSiblingIndex(int index)
{
    auto* siblings = Siblings();
    if (!siblings)
        return;
    const int from = SiblingIndex();
    const int to = std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
    if (from == to)
        return;
    auto first = siblings->begin();
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
    Scene::TreeChanged();
    Layout::Changed(*this);
}

void Node::SetAsLastSibling()
{
    SetSiblingIndex(std::numeric_limits<int>::max());
}

bool Node::IsInside(const Node* ancestor) const
{
    for (const Node* node = this; node; node = node->parent)
        if (node == ancestor)
            return true;
    return false;
}

Layer Node::GetLayer() const
{
    const Node* node = this;
    while (node->layer == Layer::Default && node->parent)
        node = node->parent;
    return node->layer;
}

void Node::SetLayer(Layer newLayer)
{
    layer = newLayer;
    Scene::TreeChanged();
    for (const auto& child : children)
        child->SetLayer(newLayer);
}

static Node* Follow(const Node& from, std::string_view path)
{
    if (path.empty())
        return const_cast<Node*>(&from);
    const std::size_t end = path.find('/');
    const std::string_view first = path.substr(0, end);
    const std::string_view rest = end == path.npos ? std::string_view {} : path.substr(end + 1);
    if (first == "..")
        return from.Parent() ? Follow(*from.Parent(), rest) : nullptr;
    for (const auto& child : from.Children())
        if (child->Name() == first)
            if (Node* found = Follow(*child, rest))
                return found;
    return nullptr;
}

Ref<Node> Node::FindPath(std::string_view path) const
{
    Node* found = Follow(*this, path);
    if (!found)
        RememberMissing(path);
    return found;
}

static Node* FindBelow(const Node& node, std::string_view wanted)
{
    for (const auto& child : node.Children()) {
        if (child->Name() == wanted)
            return child.get();
        if (Node* found = FindBelow(*child, wanted))
            return found;
    }
    return nullptr;
}

Ref<Node> Node::FindDeep(std::string_view wanted) const
{
    Node* found = FindBelow(*this, wanted);
    if (!found)
        RememberMissing(wanted);
    return found;
}

std::string Node::Path() const
{
    return parent ? parent->Path() + "/" + name : name;
}
