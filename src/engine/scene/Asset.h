#pragma once

#include "engine/core/Json.h"
#include "engine/core/Object.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class AnimationClip;
class AudioClip;
class Font;
class Node;
class Sprite;
class TemplateLinks;

// Something that content provides under a name. Its bundle owns it: once that is unloaded, every Ref reads as
// null.
class Asset : public Object {
public:
    explicit Asset(std::string_view assetName)
        : name(assetName)
    {
    }
    const std::string& Name() const { return name; }

private:
    std::string name;
};

class TextAsset final : public Asset {
public:
    TextAsset(std::string_view name, std::string content)
        : Asset(name)
        , text(std::move(content))
    {
    }
    const std::string& Text() const { return text; }

private:
    std::string text;
};

// A tree of nodes to copy from. In its JSON, members with a capital are components, the others belong to the
// node:
//     { "name": "ButtonPlay", "anchor": "bottom", "position": [0, 200], "size": [420, 150],
//       "Image": { "sprite": "button_green" }, "Button": {}, "children": [ … ] }
// Node members: name, active, layer ("UI", "Game", …), position, rotation, scale; with a rectangle also size,
// pivot, anchor (one of center, left, right, top, bottom, topLeft, topRight, bottomLeft, bottomRight,
// stretch, stretchTop, stretchBottom, stretchLeft, stretchRight, stretchMiddle, or [minX, minY, maxX, maxY]).
// Without size and anchor a node has no rectangle.
class Template final : public Asset {
public:
    // What is broken in the JSON is logged with the template's name and left out.
    Template(std::string_view name, const Json& json);
    ~Template() override;

    // A copy in the scene, named after the template with "(Clone)".
    Node* Instantiate(Node* parent) const;
    // What is copied. It is no part of the scene.
    const Node& Tree() const;

private:
    std::unique_ptr<Node> prototype;
    std::unique_ptr<TemplateLinks> links;
};

// Where the engine finds what templates and widgets name. The framework's bundles implement it.
class AssetSource {
public:
    virtual ~AssetSource() = default;
    virtual Sprite* FindSprite(std::string_view name) = 0;
    virtual Font* FindFont(std::string_view name) = 0;
    virtual AnimationClip* FindClip(std::string_view name) = 0;
    virtual AudioClip* FindAudio(std::string_view name) = 0;
    virtual Template* FindTemplate(std::string_view name) = 0;

    // The one in use. There is always one: at first, one that has nothing.
    static AssetSource& Current();
    static void Use(AssetSource* source);
};
