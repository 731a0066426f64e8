#pragma once

#include "Mistake.h"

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
// Whole or not at all. Makes the file's folder.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);

// Throws std::runtime_error unless a record has all the members `needed`, and only such as `form` has, each with a
// value of the same kind. What is null there may be anything.
void CheckForm(const Json& record, const Json& form, std::initializer_list<const char*> needed);

// Runs a step for a part of a file: what it throws is told with the part's line.
template <class Step> void ForPart(const SourceJson& file, const JsonPath& where, Step step)
{
    try {
        step();
    } catch (const Mistake&) {
        throw; // it knows its line
    } catch (const Json::exception& e) {
        file.Fail(where, e.what());
    } catch (const std::runtime_error& e) {
        file.Fail(where, e.what());
    }
}
