#pragma once

#include <nlohmann/json.hpp>

#include <filesystem>
#include <string>
#include <vector>

using Json = nlohmann::ordered_json;
using JsonPath = Json::json_pointer;

// A JSON file of the content that can say on which line a value stands. Comments with // are allowed.
class SourceJson {
public:
    explicit SourceJson(const std::filesystem::path& file); // a Mistake when it is no JSON

    const Json& Value() const { return value; }
    const std::string& File() const { return file; }
    // Throws a Mistake that names the line of the value at `where`.
    [[noreturn]] void Fail(const JsonPath& where, std::string text) const;

    // The first line that has this text, or 0.
    int LineOfText(std::string_view wanted) const;

private:
    std::string file;
    std::string text;
    Json value;
};

// All JSON files that lie directly in a folder, by their names.
std::vector<SourceJson> ReadFolder(const std::filesystem::path& folder);

int LineAt(std::string_view text, std::size_t position); // counted from 1
std::string ReadFile(const std::filesystem::path& file); // a Mistake when it cannot be read
void WriteFile(
    const std::filesystem::path& file, std::string_view bytes); // makes its folder; whole or not at all
