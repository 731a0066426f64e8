#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Node.h"

// All nodes that take part in the game. It exists without a window, too.
class Scene {
public:
    // By name or by a path with "/", which may begin at any node. The first match that is active in the
    // hierarchy wins, otherwise the first inactive one.
    static Node* Find(std::string_view path);
    static const std::vector<std::unique_ptr<Node>>& Roots();
    // The first component of a type on an active node.
    template <class T>
    static T* FindComponent()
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

    static void SendPause(bool isPaused);
    static void SendFocus(bool hasFocus);
    static void SendQuit();
};

// One frame without drawing: clocks, finished requests, routines, updates, tweens and clips, late updates,
// layout, end of destroyed objects. Tests and tools use it as the engine does. An exception that leaves a
// callback is logged and ends that callback only.
void StepFrame(double seconds);
