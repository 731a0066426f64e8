#include "engine/core/Log.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Fields.h"
#include "engine/scene/LayerNames.h"
#include "engine/scene/Node.h"

#include <cctype>
#include <map>

namespace {
struct Anchors {
    Vec2 min, max;
};
const std::map<std::string_view, Anchors, std::less<>> AnchorNames {
    { "center", { { 0.5f, 0.5f }, { 0.5f, 0.5f } } },
    { "left", { { 0, 0.5f }, { 0, 0.5f } } },
    { "right", { { 1, 0.5f }, { 1, 0.5f } } },
    { "top", { { 0.5f, 1 }, { 0.5f, 1 } } },
    { "bottom", { { 0.5f, 0 }, { 0.5f, 0 } } },
    { "topLeft", { { 0, 1 }, { 0, 1 } } },
    { "topRight", { { 1, 1 }, { 1, 1 } } },
    { "bottomLeft", { { 0, 0 }, { 0, 0 } } },
    { "bottomRight", { { 1, 0 }, { 1, 0 } } },
    { "stretch", { { 0, 0 }, { 1, 1 } } },
    { "stretchTop", { { 0, 1 }, { 1, 1 } } },
    { "stretchBottom", { { 0, 0 }, { 1, 0 } } },
    { "stretchLeft", { { 0, 0 }, { 0, 1 } } },
    { "stretchRight", { { 1, 0 }, { 1, 1 } } },
    { "stretchMiddle", { { 0, 0.5f }, { 1, 0.5f } } },
};

template <class T> const T& Named(const std::map<std::string_view, T, std::less<>>& values, const Json& name)
{
    auto found = values.find(name.get<std::string>());
    if (found == values.end())
        throw std::invalid_argument(fmt::format("{} is not known", name.dump()));
    return found->second;
}

Anchors ReadAnchors(const Json& json)
{
    if (json.is_array())
        return { { json.at(0), json.at(1) }, { json.at(2), json.at(3) } };
    return Named(AnchorNames, json);
}

// One number counts for all axes.
Vec3 ReadScale(const Json& json)
{
    if (json.is_number())
        return OneVec * json.get<float>();
    return { json.at(0), json.at(1), json.size() > 2 ? json.at(2).get<float>() : 1.f };
}

// Builds the tree of a template. Each mistake is logged where it is, and the rest goes on.
class TreeReader {
public:
    TreeReader(const std::string& name, TemplateLinks& found)
        : templateName(name)
        , links(found)
    {
    }

    void Read(Node& node, const Json& json)
    {
        const bool hasRect = json.contains("size") || json.contains("anchor");
        if (hasRect)
            Try(node, "rectangle", [&] { ReadRect(node, json); });
        for (const auto& [member, value] : json.items()) {
            if (std::isupper(static_cast<unsigned char>(member.front())))
                ReadComponent(node, member, value);
            else if (member != "children" && !(hasRect && IsOfRect(member)))
                Try(node, member, [&, &name = member, &json = value] { ReadMember(node, name, json); });
        }
        if (auto children = json.find("children"); children != json.end())
            for (const Json& child : *children)
                Try(node, "children",
                    [&] { Read(*Node::Create(child.value("name", "Node"), &node), child); });
    }

private:
    static bool IsOfRect(std::string_view member)
    {
        return member == "size" || member == "anchor" || member == "pivot" || member == "position";
    }

    static void ReadRect(Node& node, const Json& json)
    {
        RectLayout layout;
        if (auto anchor = json.find("anchor"); anchor != json.end()) {
            const Anchors anchors = ReadAnchors(*anchor);
            layout.anchorMin = anchors.min;
            layout.anchorMax = anchors.max;
            // Stretched, it is as large as the parent unless a size is added.
            if (anchors.min.x != anchors.max.x)
                layout.size.x = 0;
            if (anchors.min.y != anchors.max.y)
                layout.size.y = 0;
        }
        ReadJsonField(json, "size", layout.size);
        ReadJsonField(json, "pivot", layout.pivot);
        Vec3 position;
        ReadJsonField(json, "position", position);
        node.SetLocalPosition({ 0, 0, position.z });
        layout.position = position.XY();
        node.SetRectLayout(layout);
    }

    static void ReadMember(Node& node, std::string_view member, const Json& json)
    {
        if (member == "name")
            node.SetName(json.get<std::string>());
        else if (member == "active")
            node.SetActive(json.get<bool>());
        else if (member == "layer")
            node.SetLayer(ParseLayer(json.get<std::string>()));
        else if (member == "position")
            node.SetLocalPosition(json.get<Vec3>());
        else if (member == "rotation")
            node.SetLocalEulerAngles(json.is_number() ? Vec3 { 0, 0, json.get<float>() } : json.get<Vec3>());
        else if (member == "scale")
            node.SetLocalScale(ReadScale(json));
        else
            throw std::invalid_argument("there is no such member");
    }

    void ReadComponent(Node& node, std::string_view type, const Json& json)
    {
        if (Component* component = node.AddByName(type))
            Fields::Read(*component, json, links);
    }

    template <class Work> void Try(const Node& node, std::string_view member, const Work& work)
    {
        try {
            work();
        } catch (const std::exception& e) {
            Log::Error("Template {}: {}: {}: {}", templateName, node.Path(), member, e.what());
        }
    }

    const std::string& templateName;
    TemplateLinks& links;
};
}

Template::Template(std::string_view name, const Json& json)
    : Asset(name)
    , prototype(Node::CreateDetached(name))
    , links(std::make_unique<TemplateLinks>())
{
    if (!json.is_object()) {
        Log::Error("Template {} is no JSON object", name);
        return;
    }
    TreeReader(Name(), *links).Read(*prototype, json);
    links->FindNodes();
}

Template::~Template() = default;

const Node& Template::Tree() const
{
    links->FindAssets();
    return *prototype;
}

Node* Template::Instantiate(Node* parent) const
{
    return Tree().CopyTo(parent);
}
