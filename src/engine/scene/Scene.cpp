#include "engine/scene/Scene.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Missing.h"

#include <algorithm>

namespace {
constexpr float FixedStep = 0.02f;
constexpr float LongestFrame = 1.f / 3; // what a hitch adds to the fixed steps at most

// Never freed, so that it outlives whatever a component does at the end of the program.
struct Contents {
    std::vector<std::unique_ptr<Node>> roots;
    std::vector<Component*> starting; // enabled for the first time, before their first step
    std::vector<Component*> stepped; // in the order in which they were enabled
    std::vector<std::unique_ptr<Node>> endedNodes;
    std::vector<std::unique_ptr<Component>> endedComponents;
    unsigned treeVersion = 0;
    unsigned sweptVersion = 0;
    float fixedTime = 0; // not yet stepped
};
Contents& contents = *new Contents;

// Whether the path's names are those of the node and its parents.
bool EndsWithPath(const Node* node, std::string_view path)
{
    for (; node; node = node->Parent()) {
        const std::size_t slash = path.rfind('/');
        if (node->Name() != (slash == path.npos ? path : path.substr(slash + 1)))
            return false;
        if (slash == path.npos)
            return true;
        path = path.substr(0, slash);
    }
    return false;
}
}

std::vector<std::unique_ptr<Node>>& Scene::OwnRoots()
{
    return contents.roots;
}
const std::vector<std::unique_ptr<Node>>& Scene::Roots()
{
    return contents.roots;
}
unsigned Scene::TreeVersion()
{
    return contents.treeVersion;
}
void Scene::TreeChanged()
{
    ++contents.treeVersion;
}

Ref<Node> Scene::Find(std::string_view path)
{
    if (path.starts_with('/'))
        path.remove_prefix(1);
    Node* inactive = nullptr;
    Node* found = nullptr;
    auto visit = [&](const Node& node) {
        if (!EndsWithPath(&node, path))
            return true;
        Node*& place = node.IsActiveInHierarchy() ? found : inactive;
        if (!place)
            place = const_cast<Node*>(&node);
        return !found;
    };
    for (const auto& root : Roots())
        if (!root->VisitTree(true, visit))
            break;
    if (!found && !inactive)
        RememberMissing(path);
    return found ? found : inactive;
}

void Scene::KeepAcrossScenes(Node* root)
{
    if (root)
        root->keptAcrossScenes = true;
}

void Scene::Load(const Template& scene)
{
    std::vector<Node*> leaving;
    for (const auto& root : Roots())
        if (!root->keptAcrossScenes)
            leaving.push_back(root.get());
    for (Node* root : leaving)
        root->Destroy();

    // All stand in the scene before the first of them comes to life.
    std::unique_ptr<Node> copy = scene.Tree().Copy();
    std::vector<Node*> arriving;
    while (copy->ChildCount() > 0) {
        Node* root = copy->Child(0);
        root->Join(root->LeaveFamily(), nullptr);
        arriving.push_back(root);
    }
    for (Node* root : arriving)
        root->UpdateActivity();
}

void Scene::Clear()
{
    while (!contents.roots.empty())
        contents.roots.back()->Destroy();
    FreeDestroyed();
    contents.fixedTime = 0;
}

void Scene::Follow(Component& component)
{
    if (!component.started && !std::exchange(component.awaitsStart, true))
        contents.starting.push_back(&component);
    const ComponentTraits& traits = *component.traits;
    if ((traits.updates || traits.updatesLate || traits.updatesFixed)
        && !std::exchange(component.stepped, true))
        contents.stepped.push_back(&component);
}

void Scene::StartNew()
{
    for (std::size_t i = 0; i < contents.starting.size(); ++i) {
        Component& component = *contents.starting[i];
        component.awaitsStart = false;
        if (component.running) {
            component.started = true;
            component.Run(&Component::OnStart, "OnStart");
        }
    }
    contents.starting.clear();
}

// Calls a step of all who have it and were running when the step began.
void Scene::CallAll(bool ComponentTraits::*has, Component::Call callback, std::string_view callbackName)
{
    const std::size_t count = contents.stepped.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component& component = *contents.stepped[i];
        if (component.running && component.started && component.traits->*has)
            component.Run(callback, callbackName);
    }
}

void Scene::Update()
{
    StartNew();
    contents.fixedTime += std::min(Clock::DeltaTime(), LongestFrame);
    for (; contents.fixedTime >= FixedStep; contents.fixedTime -= FixedStep)
        CallAll(&ComponentTraits::updatesFixed, &Component::OnFixedUpdate, "OnFixedUpdate");
    CallAll(&ComponentTraits::updates, &Component::OnUpdate, "OnUpdate");
}

void Scene::LateUpdate()
{
    StartNew();
    CallAll(&ComponentTraits::updatesLate, &Component::OnLateUpdate, "OnLateUpdate");
}

void Scene::Bury(std::unique_ptr<Node> node)
{
    if (node)
        contents.endedNodes.push_back(std::move(node));
}

void Scene::Bury(std::unique_ptr<Component> component)
{
    contents.endedComponents.push_back(std::move(component));
}

void Scene::FreeDestroyed()
{
    if (std::exchange(contents.sweptVersion, contents.treeVersion) == contents.treeVersion)
        return;
    std::erase_if(contents.starting, [](const Component* component) { return component->ended; });
    std::erase_if(contents.stepped, [](Component* component) {
        component->stepped = component->running;
        return !component->running;
    });
    // What destructors destroy in turn waits for the next frame.
    std::exchange(contents.endedNodes, {}).clear();
    std::exchange(contents.endedComponents, {}).clear();
}

template <class Tell> void Scene::TellAll(std::string_view callbackName, const Tell& tell)
{
    std::vector<Component*> listening;
    for (const auto& root : Roots())
        for (Component* component : root->GetAllInChildren<Component>(false))
            listening.push_back(component);
    for (Component* component : listening)
        if (component->running)
            Guarded(callbackName, [&] { tell(*component); });
}

void Scene::SendPause(bool isPaused)
{
    TellAll(
        "OnApplicationPause", [isPaused](Component& component) { component.OnApplicationPause(isPaused); });
}

void Scene::SendFocus(bool hasFocus)
{
    TellAll(
        "OnApplicationFocus", [hasFocus](Component& component) { component.OnApplicationFocus(hasFocus); });
}

void Scene::SendQuit()
{
    TellAll("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
}
