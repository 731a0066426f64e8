#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "framework/TypeName.h"

// Base of a component of which the whole run has one instance. Reading Instance() finds it in the scene or
// makes it; once it has been destroyed, the answer stays null. Nothing uses it yet.
template <class T> class MBSingleton : public Component {
public:
    static T* Instance()
    {
        if (applicationIsQuitting) {
            Log::Info("[Singleton] Instance '{}' already destroyed on application quit. Won't create again - "
                      "returning null.",
                ::TypeName<T>());
            return nullptr;
        }
        if (!instance)
            instance = FindOrMake();
        return instance;
    }

    // A component that comes when there is an instance already is taken off its node.
    static void SetInstance(T* component)
    {
        if (instance) {
            component->Remove();
            return;
        }
        instance = component;
        Scene::KeepAcrossScenes(&component->GetNode());
    }

    void OnDestroy() override
    {
        if (!instance || instance == this)
            applicationIsQuitting = true;
    }

private:
    static T* FindOrMake()
    {
        std::vector<T*> found;
        for (const auto& root : Scene::Roots())
            for (T* component : root->template GetAllInChildren<T>())
                found.push_back(component);
        if (found.size() > 1)
            Log::WriteError("[Singleton] Something went really wrong  - there should never be more than 1 "
                            "singleton! Reopening the scene might fix it.");
        if (found.size() == 1)
            Log::Info("[Singleton] Using instance already created: {}", found[0]->GetNode().Name());
        if (!found.empty())
            return found[0];

        Node* node = Node::Create(::TypeName<T>());
        Scene::KeepAcrossScenes(node);
        Log::Info("[Singleton] An instance of {} is needed in the scene, so '{}' was created.",
            ::TypeName<T>(), node->Name());
        return node->Add<T>();
    }

    static inline Ref<T> instance;
    static inline bool applicationIsQuitting = false;
};
