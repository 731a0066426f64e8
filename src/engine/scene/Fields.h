#pragma once

#include "engine/core/JsonRecords.h"
#include "engine/core/Object.h"
#include "engine/scene/Component.h"

#include <initializer_list>
#include <string_view>
#include <vector>

class Asset;

// Visits the authored fields of a component. A component names each field once:
//     void Lamp::Describe(Fields& field)
//     {
//         field("color", color);
//         field("mode", mode, { "steady", "blinking" }); // an enum, by the names of its values
//         field("switch", button);                       // a Ref: in a template, the path of a node from this one
//     }
// and can then be read from a template and copied. Any type that JSON_FIELDS or nlohmann-json knows will do.
// A Ref to an asset (sprite, font, clip…) is written as the asset's name.
class Fields {
public:
    template <class T>
    void operator()(const char* name, T& value);
    template <class T>
    void operator()(const char* name, T& value, std::initializer_list<std::string_view> valueNames);

    // --- For the scene ---
    // Reads `component` from the JSON of a template; references are found by ResolveReferences once the tree stands.
    static void Read(Component& component, const Json& json, std::string_view where);
    // Copies all fields between two components of one type. References to a node or component below
    // `fromRoot` are turned to the one in the same place below `toRoot`.
    static void Copy(const Component& from, Component& to, const Node& fromRoot, Node& toRoot);
    // Finds what the templates read since the last call refer to by path.
    static void ResolveReferences();
    // Fields that a template sets and the component does not have are mistakes of the content.
    bool Knows(std::string_view name) const;

private:
    enum class Mode { Read,
        Collect,
        Copy };

    template <class T>
    void ReadValue(const char* name, T& value);
    void ReadEnum(const char* name, std::initializer_list<std::string_view> valueNames, int& value);
    void ReadReference(const char* name, Object* target, void (*assign)(void* value, Node* found), void* value);
    Asset* ReadAsset(const char* name);
    Node* Follow(Node* node) const; // the node in the same place of the copied tree, or the node itself
    Component* Follow(Component* component) const;

    Mode mode = Mode::Read;
    const Json* json = nullptr;
    Component* component = nullptr;
    std::string_view where;
    std::vector<std::string_view> known;
    std::vector<const void*> collected;
    std::size_t next = 0;
    const Node* fromRoot = nullptr;
    Node* toRoot = nullptr;
};
