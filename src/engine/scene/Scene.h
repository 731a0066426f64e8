#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Node.h"

// All nodes that take part in the game. It exists without a window, too.
class Scene {
public:
    // By name or by a path with "/", which may begin at any node. The first match that is active in the
    // hierarchy wins, otherwise the first inactive one.
    static Ref<Node> Find(std::string_view path);
    static const std::vector<std::unique_ptr<Node>>& Roots();
    // The first component of a type on an active node.
    template <class T> static T* FindComponent()
    {
        for (const auto& root : Roots())
            if (T* found = root->GetInChildren<T>(false))
                return found;
        return nullptr;
    }

    // Replaces everything but the nodes kept by KeepAcrossScenes with copies of a template's children.
    static void Load(const Template& scene);
    static void KeepAcrossScenes(Node* root);
    // Destroys everything at once, at the end of a program or test.
    static void Clear();

    // --- The steps of a frame, in the order in which StepFrame calls them ---
    static void Update(); // OnStart, OnFixedUpdate, OnUpdate
    static void LateUpdate();
    static void FreeDestroyed();

    // Grows whenever a node or component comes, goes, is switched on or off or changes its place in the tree.
    // What is collected from the tree is kept as long as it stays the same.
    static unsigned TreeVersion();

    static void SendPause(bool isPaused);
    static void SendFocus(bool hasFocus);
    static void SendQuit();

private:
    friend class Component;
    friend class Node;
    static std::vector<std::unique_ptr<Node>>& OwnRoots();
    static void TreeChanged();
    static void Follow(Component& component); // calls it each frame for as long as it runs
    static void StartNew();
    static void CallAll(bool ComponentTraits::*has, Component::Call callback, std::string_view callbackName);
    // Keeps what is destroyed until the end of the frame.
    static void Bury(std::unique_ptr<Node> node);
    static void Bury(std::unique_ptr<Component> component);
    template <class Tell> static void TellAll(std::string_view callbackName, const Tell& tell);
};

// One frame without drawing: clocks, finished requests, fingers and keys, routines, updates, tweens and
// clips, late updates, layout, end of destroyed objects. Tests and tools use it as the engine does. An
// exception that leaves a callback is logged and ends that callback only.
void StepFrame(double seconds);
