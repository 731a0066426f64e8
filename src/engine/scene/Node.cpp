#include "engine/scene/Node.h"

#include "engine/core/Log.h"
#include "engine/scene/Fields.h"
#include "engine/scene/NodeRect.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layout.h"

Node::Node(std::string_view nodeName)
    : name(nodeName)
{
}

Node::~Node() = default;

Node* Node::Create(std::string_view name, Node* parent)
{
    return Adopt(CreateDetached(name), parent);
}

Node* Node::CreateRect(std::string_view name, Node* parent, const RectLayout& layout)
{
    std::unique_ptr<Node> node = CreateDetached(name);
    node->SetRectLayout(layout);
    return Adopt(std::move(node), parent);
}

std::unique_ptr<Node> Node::CreateDetached(std::string_view name)
{
    return std::unique_ptr<Node>(new Node(name));
}

// Gives a detached tree its place in a family, where its components come to life.
Node* Node::Adopt(std::unique_ptr<Node> node, Node* parent)
{
    Node* adopted = node.get();
    adopted->Join(std::move(node), parent);
    adopted->UpdateActivity();
    return adopted;
}

Node* Node::CopyTo(Node* newParent) const
{
    std::unique_ptr<Node> copy = Copy();
    copy->name += "(Clone)";
    return Adopt(std::move(copy), newParent);
}

std::unique_ptr<Node> Node::Copy() const
{
    std::unique_ptr<Node> copy = CopyShape();
    CopyFieldsTo(*copy, *this, *copy);
    return copy;
}

// The tree with its components still as they are made.
std::unique_ptr<Node> Node::CopyShape() const
{
    std::unique_ptr<Node> copy = CreateDetached(name);
    copy->layer = layer;
    copy->active = active;
    copy->localPosition = localPosition;
    copy->localEulerAngles = localEulerAngles;
    copy->localScale = localScale;
    if (rect)
        copy->rect = std::make_unique<RectBox>(*rect);
    copy->components.reserve(components.size());
    for (const auto& component : components) {
        copy->Attach(component->traits->make(), *component->traits);
        copy->components.back()->enabled = component->enabled;
    }
    copy->children.reserve(children.size());
    for (const auto& child : children) {
        copy->children.push_back(child->CopyShape());
        copy->children.back()->parent = copy.get();
    }
    return copy;
}

void Node::CopyFieldsTo(Node& copy, const Node& fromRoot, Node& toRoot) const
{
    for (std::size_t i = 0; i < components.size(); ++i)
        Fields::Copy(*components[i], *copy.components[i], fromRoot, toRoot);
    for (std::size_t i = 0; i < children.size(); ++i)
        children[i]->CopyFieldsTo(*copy.children[i], fromRoot, toRoot);
}

void Node::Destroy()
{
    if (!IsAlive() || ending)
        return;
    ending = true;
    // Its components hear of it while everything still stands.
    UpdateActivity();
    for (Component* component : GetAllInChildren<Component>())
        if (component->node->IsInside(this)) // a callback may have saved its node
            component->End();
    std::unique_ptr<Node> own = LeaveFamily();
    EndTree();
    Scene::Bury(std::move(own));
}

// From now on, everything in the tree reads as null.
void Node::EndTree()
{
    for (const auto& component : components)
        component->EndLife();
    for (const auto& child : children)
        child->EndTree();
    inScene = activeInHierarchy = false;
    EndLife();
}

void Node::DestroyChildren()
{
    std::vector<Node*> leaving;
    leaving.reserve(children.size());
    for (const auto& child : children)
        leaving.push_back(child.get());
    for (Node* child : leaving)
        child->Destroy();
}

void Node::SetActive(bool isActive)
{
    if (active == isActive)
        return;
    active = isActive;
    UpdateActivity();
}

// Brings the flags of the tree up to date, then its components to life or to rest. Their callbacks may change
// anything, so that each is asked anew when its turn comes.
void Node::UpdateActivity()
{
    if (!IsAlive())
        return;
    std::vector<Component*> changed;
    const bool sceneHasIt = !ending && (parent ? parent->inScene : isRoot);
    SpreadActivity(sceneHasIt, parent ? parent->activeInHierarchy : sceneHasIt, changed);
    Scene::TreeChanged();
    Layout::Changed(*this);
    for (Component* component : changed)
        component->Settle();
}

void Node::SpreadActivity(bool sceneHasIt, bool parentIsActive, std::vector<Component*>& changed)
{
    const bool isActive = sceneHasIt && parentIsActive && active;
    if (isActive == activeInHierarchy && sceneHasIt == inScene)
        return;
    inScene = sceneHasIt;
    if (isActive != activeInHierarchy)
        for (const auto& component : components)
            changed.push_back(component.get());
    activeInHierarchy = isActive;
    for (const auto& child : children)
        child->SpreadActivity(sceneHasIt, isActive, changed);
}

Component* Node::AddByName(std::string_view typeName)
{
    const ComponentTraits* traits = ComponentTypes::Find(typeName);
    if (!traits) {
        Log::Error("There is no component type \"{}\" for {}", typeName, Path());
        return nullptr;
    }
    std::unique_ptr<Component> component = traits->make();
    Component* added = component.get();
    Attach(std::move(component), *traits);
    return added;
}

void Node::Attach(std::unique_ptr<Component> component, const ComponentTraits& traits)
{
    Component* added = component.get();
    added->node = this;
    added->traits = &traits;
    components.push_back(std::move(component));
    if (inScene)
        Scene::TreeChanged();
    if (activeInHierarchy)
        added->Settle();
}

std::unique_ptr<Component> Node::Detach(Component& component)
{
    auto found = std::find_if(components.begin(), components.end(),
        [&component](const auto& own) { return own.get() == &component; });
    std::unique_ptr<Component> detached = std::move(*found);
    components.erase(found);
    detached->EndLife();
    Scene::TreeChanged();
    return detached;
}
