#include "engine/scene/Fields.h"

#include "engine/core/Contains.h"
#include "engine/core/Log.h"

#include <algorithm>

static constexpr std::size_t UsualCount = 32; // hardly a component has more fields

void TemplateLinks::FindAll(const std::vector<Link>& links)
{
    for (const Link& link : links)
        if (!link.find(link.ref, *link.component, link.name))
            Log::ErrorOnce(
                fmt::format("{} names \"{}\", which is not there", link.component->Label(), link.name));
}

void Fields::Read(Component& component, const Json& json, TemplateLinks& links)
{
    Fields field { component };
    if (!json.is_object())
        return field.LogMistake("the component", "must be an object");
    field.json = &json.get_ref<const Json::object_t&>();
    field.links = &links;
    field.known.reserve(UsualCount);
    field("enabled", component.enabled);
    component.Describe(field);
    for (const auto& [name, value] : json.items())
        if (!Contains(field.known, name))
            field.LogMistake(name, "there is no such field");
}

void Fields::Copy(Component& from, Component& to, const Node& fromRoot, const Node& toRoot)
{
    Fields field { to };
    field.mode = Mode::Collect;
    field.collected.reserve(UsualCount);
    from.Describe(field);
    field.mode = Mode::Copy;
    field.fromRoot = &fromRoot;
    field.toRoot = &toRoot;
    to.Describe(field);
}

const Json* Fields::Look(std::string_view name)
{
    known.push_back(name);
    for (const auto& [member, value] : *json)
        if (member == name)
            return value.is_null() ? nullptr : &value;
    return nullptr;
}

int Fields::EnumIndex(const Json& from, std::initializer_list<std::string_view> valueNames)
{
    const auto text = from.get<std::string>();
    auto found = std::find(valueNames.begin(), valueNames.end(), text);
    if (found == valueNames.end())
        throw std::invalid_argument(fmt::format("\"{}\" is none of {}", text, fmt::join(valueNames, ", ")));
    return static_cast<int>(found - valueNames.begin());
}

void Fields::LogMistake(std::string_view name, std::string_view mistake) const
{
    Log::Error("{}: {}: {}", component.Label(), name, mistake);
}

Node* Fields::Follow(Node* node) const
{
    if (!node || !node->IsInside(fromRoot))
        return node;
    if (node == fromRoot)
        return const_cast<Node*>(toRoot);
    return Follow(node->Parent())->Child(node->SiblingIndex());
}

Component* Fields::Follow(Component* component) const
{
    if (!component)
        return nullptr;
    const Node& node = component->GetNode();
    const Node* copy = Follow(const_cast<Node*>(&node));
    if (copy == &node)
        return component;
    auto found = std::find_if(node.components.begin(), node.components.end(),
        [component](const auto& own) { return own.get() == component; });
    return copy->components[static_cast<std::size_t>(found - node.components.begin())].get();
}
