#pragma once

#include "engine/core/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

class Component;
class Fields;
class Node;

// What the scene must know of a component's type: its name in templates, how to make one, and which
// callbacks it overrides, so that each frame only calls those that do something.
struct ComponentTraits {
    const std::string_view& name; // empty until it is registered
    std::unique_ptr<Component> (*make)();
    bool updates;
    bool updatesLate;
    bool updatesFixed;

    template <class T> static const ComponentTraits& Of();
};

// A part of a node that does something: draws, listens, moves. Override what is needed.
class Component : public Object {
public:
    ~Component() override = default;

    Node& GetNode() const { return *node; }
    std::string_view TypeName() const; // as templates name it
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const;
    // Takes the component off its node. It reads as null at once.
    void Remove();
    // Its type and its node's path, for the log.
    std::string Label() const;

    // --- Life ---
    // Once, when its node is first active in the hierarchy: not yet when it is copied.
    virtual void OnCreate() { }
    virtual void OnEnable() { }
    virtual void OnStart() { } // before its first update
    virtual void OnUpdate() { }
    virtual void OnFixedUpdate() { }
    virtual void OnLateUpdate() { }
    virtual void OnDisable() { }
    virtual void OnDestroy() { } // only for one that was created

    // --- The application ---
    virtual void OnApplicationPause(bool isPaused) { }
    virtual void OnApplicationFocus(bool hasFocus) { }
    virtual void OnApplicationQuit() { }

    // Names the authored fields, always the same ones in the same order: for reading a template and for
    // copying.
    virtual void Describe(Fields& field) { }

private:
    friend class Fields;
    friend class Node;
    friend class Scene;
    using Call = void (Component::*)();
    bool IsAttached() const { return IsAlive(); }
    // Creates, enables or disables it, as its flags and its node's ask for.
    void Settle();
    // Disables it and tells it of its end.
    void End();
    // A callback that throws is logged and goes no further.
    void Run(Call callback, std::string_view callbackName);

    Node* node = nullptr;
    const ComponentTraits* traits = nullptr;
    bool enabled = true;
    bool created = false;
    bool running = false; // enabled, on an active node
    bool started = false;
    bool ended = false;
    bool awaitsStart = false;
    bool stepped = false; // the scene has it in its list of components to call each frame
};

// The component types that templates may name. Each library's RegisterComponents() lists its own.
class ComponentTypes {
public:
    template <class T> static void Register(std::string_view name)
    {
        NameOf<T>() = name;
        Add(ComponentTraits::Of<T>());
    }
    // Null for an unknown name.
    static const ComponentTraits* Find(std::string_view name);

private:
    friend struct ComponentTraits;
    template <class T> static std::string_view& NameOf()
    {
        static std::string_view name;
        return name;
    }
    static void Add(const ComponentTraits& traits);
};

// The type of &T::OnUpdate names the class that last overrode it.
template <class T> const ComponentTraits& ComponentTraits::Of()
{
    using Inherited = void (Component::*)();
    static const ComponentTraits traits {
        ComponentTypes::NameOf<T>(),
        []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
        !std::is_same_v<decltype(&T::OnUpdate), Inherited>,
        !std::is_same_v<decltype(&T::OnLateUpdate), Inherited>,
        !std::is_same_v<decltype(&T::OnFixedUpdate), Inherited>,
    };
    return traits;
}
