#pragma once

#include "engine/core/JsonRecords.h"
#include "engine/core/Object.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// What the fields of a template's components name: nodes of the same tree, found once that stands, and
// assets, found when the template is copied, because their bundle may come later or be loaded anew.
class TemplateLinks {
public:
    // Answers whether the link leads somewhere.
    using Find = bool (*)(void* ref, const Component& component, std::string_view name);

    void AddNode(Component& component, void* ref, std::string name, Find find)
    {
        nodes.push_back({ &component, ref, std::move(name), find });
    }
    void AddAsset(Component& component, void* ref, std::string name, Find find)
    {
        assets.push_back({ &component, ref, std::move(name), find });
    }
    void FindNodes() { FindAll(nodes); }
    void FindAssets() { FindAll(assets); }

private:
    struct Link {
        Component* component;
        void* ref;
        std::string name;
        Find find;
    };
    static void FindAll(const std::vector<Link>& links);

    std::vector<Link> nodes, assets;
};

// Visits the authored fields of a component. A component names each field once:
//     void Lamp::Describe(Fields& field)
//     {
//         field("color", color);
//         field("mode", mode, { "steady", "blinking" }); // an enum, by the names of its values
//         field("switch", button); // a Ref: in a template, the path of a node from this one
//         field("sprite", sprite); // a Ref to an asset: its name
//     }
// and can then be read from a template and copied. Any type that JSON_FIELDS or nlohmann-json knows will do,
// and vectors of Refs.
class Fields {
public:
    template <class T> void operator()(const char* name, T& value)
    {
        if (mode == Mode::Read) {
            if (const Json* found = Look(name))
                Try(name, [&] { ReadValue(*found, value); });
        } else if (mode == Mode::Collect)
            collected.push_back(&value);
        else
            CopyValue(*static_cast<const T*>(collected[next++]), value);
    }
    template <class T>
    void operator()(const char* name, T& value, std::initializer_list<std::string_view> valueNames)
    {
        if (mode != Mode::Read)
            return (*this)(name, value);
        if (const Json* found = Look(name))
            Try(name, [&] { value = static_cast<T>(EnumIndex(*found, valueNames)); });
    }

    // --- For the scene ---
    // Reads `component` from the JSON of a template. What is wrong in it is logged and left out.
    static void Read(Component& component, const Json& json, TemplateLinks& links);
    // Copies all fields between two components of one type. References to a node or component below
    // `fromRoot` are turned to the one in the same place below `toRoot`.
    static void Copy(Component& from, Component& to, const Node& fromRoot, const Node& toRoot);

private:
    enum class Mode { Read, Collect, Copy };

    explicit Fields(Component& of)
        : component(of)
    {
    }

    template <class T> void ReadValue(const Json& from, T& value) { ReadJson(from, value); }
    template <class T> void ReadValue(const Json& from, Ref<T>& value);
    template <class T> void ReadValue(const Json& from, std::vector<Ref<T>>& value);

    template <class T> void CopyValue(const T& from, T& to) { to = from; }
    template <class T> void CopyValue(const Ref<T>& from, Ref<T>& to);
    template <class T> void CopyValue(const std::vector<Ref<T>>& from, std::vector<Ref<T>>& to);

    const Json* Look(std::string_view name);
    static int EnumIndex(const Json& from, std::initializer_list<std::string_view> valueNames);
    // Runs a part of the reading; what it throws is logged with the field's name.
    template <class Work> void Try(const char* name, const Work& work)
    {
        try {
            work();
        } catch (const std::exception& e) {
            LogMistake(name, e.what());
        }
    }
    void LogMistake(std::string_view name, std::string_view mistake) const;
    // The one in the same place of the copied tree, or the thing itself when it lies outside.
    Node* Follow(Node* node) const;
    Component* Follow(Component* component) const;

    Mode mode = Mode::Read;
    Component& component;
    const Json::object_t* json = nullptr;
    TemplateLinks* links = nullptr;
    std::vector<std::string_view> known; // to tell which members of the JSON no field has
    std::vector<const void*> collected;
    std::size_t next = 0;
    const Node* fromRoot = nullptr;
    const Node* toRoot = nullptr;
};

template <class T> T* FindAsset(std::string_view name)
{
    AssetSource& source = AssetSource::Current();
    if constexpr (std::is_same_v<T, Sprite>)
        return source.FindSprite(name);
    else if constexpr (std::is_same_v<T, Font>)
        return source.FindFont(name);
    else if constexpr (std::is_same_v<T, AnimationClip>)
        return source.FindClip(name);
    else if constexpr (std::is_same_v<T, AudioClip>)
        return source.FindAudio(name);
    else
        return source.FindTemplate(name);
}

template <class T> void Fields::ReadValue(const Json& from, Ref<T>& value)
{
    const auto name = from.get<std::string>();
    if constexpr (std::is_base_of_v<Asset, T>) {
        if (!name.empty())
            links->AddAsset(
                component, &value, name, [](void* ref, const Component&, std::string_view assetName) {
                    auto& asset = *static_cast<Ref<T>*>(ref);
                    if (!asset)
                        asset = FindAsset<T>(assetName);
                    return static_cast<bool>(asset);
                });
    } else
        links->AddNode(component, &value, name, [](void* ref, const Component& from, std::string_view path) {
            Node* node = from.GetNode().FindPath(path);
            T* found = nullptr;
            if constexpr (std::is_same_v<T, Node>)
                found = node;
            else if (node)
                found = node->template Get<T>();
            *static_cast<Ref<T>*>(ref) = found;
            return found != nullptr;
        });
}

template <class T> void Fields::ReadValue(const Json& from, std::vector<Ref<T>>& value)
{
    value.assign(from.size(), nullptr);
    for (std::size_t i = 0; i < value.size(); ++i)
        ReadValue(from.at(i), value[i]);
}

template <class T> void Fields::CopyValue(const Ref<T>& from, Ref<T>& to)
{
    if constexpr (std::is_same_v<T, Node>)
        to = Follow(from.Get());
    else if constexpr (std::is_base_of_v<Component, T>)
        to = static_cast<T*>(Follow(from.Get()));
    else
        to = from;
}

template <class T> void Fields::CopyValue(const std::vector<Ref<T>>& from, std::vector<Ref<T>>& to)
{
    to.resize(from.size());
    for (std::size_t i = 0; i < from.size(); ++i)
        CopyValue(from[i], to[i]);
}
