#pragma once

#include "SourceJson.h"

#include <map>
#include <memory>

// Makes templates whole: a node that says "use": "PillButton" becomes a copy of that shared piece, changed by
// the node's other members. Objects are merged, null takes a member away, "children" are added, and "with"
// changes nodes below by their names: "with": { "Label": { "Text": { "value": "Play" } } }.
class Templates {
public:
    explicit Templates(const std::filesystem::path& piecesFolder);

    Json Expand(const SourceJson& file) const;
    Json Piece(const std::string& name) const; // throws std::runtime_error when there is none
    // The file that has this text of an expanded template: its own or else a piece.
    const SourceJson& SourceOf(std::string_view text, const SourceJson& file) const;

private:
    Json ExpandNode(const SourceJson& file, const JsonPath& at, int depth) const;
    void Change(const SourceJson& file, const JsonPath& at, Json& node, int depth) const;

    std::map<std::string, std::unique_ptr<SourceJson>> pieces;
};
