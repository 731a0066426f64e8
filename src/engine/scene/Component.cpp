#include "engine/scene/Component.h"

#include "engine/core/Guard.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

#include <fmt/format.h>
#include <map>

std::string_view Component::TypeName() const
{
    return traits->name;
}
bool Component::IsActiveAndEnabled() const
{
    return IsAlive() && enabled && node && node->IsActiveInHierarchy();
}

void Component::SetEnabled(bool isEnabled)
{
    if (enabled == isEnabled)
        return;
    enabled = isEnabled;
    if (node)
        Settle();
}

void Component::Remove()
{
    if (!IsAlive() || !node)
        return;
    End();
    if (IsAlive()) // a callback may have destroyed it already
        Scene::Bury(node->Detach(*this));
}

void Component::Settle()
{
    if (ended)
        return;
    if (!created && IsAlive() && node->IsActiveInHierarchy()) {
        created = true;
        Run(&Component::OnCreate, "OnCreate");
    }
    const bool shouldRun = IsActiveAndEnabled();
    if (shouldRun == running)
        return;
    running = shouldRun;
    Scene::TreeChanged();
    if (running) {
        Scene::Follow(*this);
        Run(&Component::OnEnable, "OnEnable");
    } else
        Run(&Component::OnDisable, "OnDisable");
}

void Component::End()
{
    if (std::exchange(ended, true))
        return;
    if (std::exchange(running, false))
        Run(&Component::OnDisable, "OnDisable");
    if (created)
        Run(&Component::OnDestroy, "OnDestroy");
}

void Component::Run(Call callback, std::string_view callbackName)
{
    try {
        (this->*callback)();
    } catch (...) {
        LogException(fmt::format("{} of {}", callbackName, Label()));
    }
}

std::string Component::Label() const
{
    const std::string_view type = traits->name.empty() ? "a component" : traits->name;
    return fmt::format("{} on {}", type, node->Path());
}

namespace {
auto& KnownTypes()
{
    static std::map<std::string_view, const ComponentTraits*> types;
    return types;
}
}

const ComponentTraits* ComponentTypes::Find(std::string_view name)
{
    auto found = KnownTypes().find(name);
    return found == KnownTypes().end() ? nullptr : found->second;
}

void ComponentTypes::Add(const ComponentTraits& traits)
{
    KnownTypes()[traits.name] = &traits;
}
