#include "Templates.h"
#include "engine/core/Contains.h"

#include <array>

namespace fs = std::filesystem;

namespace {
constexpr int MostPiecesInOneAnother = 20;

bool IsNodeMember(const std::string& name)
{
    constexpr std::array Names { "name", "active", "layer", "position", "rotation", "scale", "size", "pivot",
        "anchor", "children", "use", "with" };
    return Contains(Names, name);
}

// By name, depth first, or by a path with "/".
Json* FindBelow(Json& node, const std::string& path)
{
    if (!node.contains("children"))
        return nullptr;
    const std::size_t slash = path.find('/');
    const std::string name = path.substr(0, slash);
    for (Json& child : node["children"]) {
        if (child.value("name", "") == name)
            return slash == std::string::npos ? &child : FindBelow(child, path.substr(slash + 1));
        if (Json* found = FindBelow(child, path))
            return found;
    }
    return nullptr;
}
}

Templates::Templates(const fs::path& folder)
{
    if (!fs::exists(folder))
        return;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".json")
            pieces[entry.path().stem().string()] = std::make_unique<SourceJson>(entry.path());
}

Json Templates::Expand(const SourceJson& file) const
{
    return ExpandNode(file, JsonPath(), 0);
}

Json Templates::Piece(const std::string& name) const
{
    const auto piece = pieces.find(name);
    if (piece == pieces.end())
        throw std::runtime_error("there is no \"" + name + "\" in content/pieces");
    return ExpandNode(*piece->second, JsonPath(), 1);
}

const SourceJson& Templates::SourceOf(std::string_view text, const SourceJson& file) const
{
    if (file.LineOfText(text) == 0)
        for (const auto& [name, piece] : pieces)
            if (piece->LineOfText(text) > 0)
                return *piece;
    return file;
}

Json Templates::ExpandNode(const SourceJson& file, const JsonPath& at, int depth) const
{
    const Json& source = file.Value().at(at);
    if (!source.is_object())
        file.Fail(at, "expected a node: { \"name\": … }");
    Json node = Json::object();
    if (source.contains("use")) {
        const auto piece = pieces.find(source["use"].is_string() ? source["use"].get<std::string>() : "");
        if (piece == pieces.end())
            file.Fail(
                at / "use", "expected the name of a file in content/pieces, found " + source["use"].dump());
        if (depth > MostPiecesInOneAnother)
            file.Fail(at / "use", "this piece uses itself");
        node = ExpandNode(*piece->second, JsonPath(), depth + 1);
    }
    Change(file, at, node, depth);
    return node;
}

void Templates::Change(const SourceJson& file, const JsonPath& at, Json& node, int depth) const
{
    const Json& changes = file.Value().at(at);
    for (const auto& [name, value] : changes.items()) {
        if (name == "use" || name == "with")
            continue;
        if (name == "children") {
            for (std::size_t i = 0; i < value.size(); ++i)
                node["children"].push_back(ExpandNode(file, at / "children" / i, depth));
            continue;
        }
        const bool isComponent = name[0] >= 'A' && name[0] <= 'Z';
        if (!isComponent && !IsNodeMember(name))
            file.Fail(
                at / name, "a node has no member \"" + name + "\"; names of components begin with a capital");
        if (isComponent && !value.is_object() && !value.is_null())
            file.Fail(at / name, "expected the component's fields: { … }");
        node.merge_patch(Json { { name, value } });
    }
    if (!changes.contains("with"))
        return;
    for (const auto& [name, value] : changes["with"].items()) {
        Json* below = FindBelow(node, name);
        if (!below)
            file.Fail(at / "with" / name, "there is no node \"" + name + "\" in this piece");
        Change(file, at / "with" / name, *below, depth);
    }
}
