#pragma once

#include "ItemCatalogue.h"

#include <set>
#include <vector>

class BundleFolder;

// The lessons of the tutorial, as their authors write them in content/lessons.json. Each step there becomes
// several of those that the game knows.
class Lessons {
public:
    // A Mistake tells what is wrong with the file. Without one, there are no lessons.
    Lessons(const std::filesystem::path& path, const ItemCatalogue& items);

    // The table "NewFtueData".
    const Json& Table() const { return table; }
    // What the neighbours say, in English, by language keys.
    const Json& Texts() const { return words; }
    // A lesson that waits for what does not exist would never end: a Mistake names an object or neighbour
    // that no bundle has.
    void Check(const std::vector<BundleFolder>& bundles) const;

private:
    struct Use {
        JsonPath where;
        std::string name;
    };

    void AddLesson(const JsonPath& where, const ItemCatalogue& items);
    void AddStep(const JsonPath& where, const ItemCatalogue& items);
    void Speak(const JsonPath& where);
    std::string Object(const JsonPath& where);
    void Add(const char* kind, Json fields = Json::object());

    std::unique_ptr<SourceJson> file;
    Json table { { "Ftues", Json::array() } }, words = Json::object();
    // Of the lesson that is being made.
    Json steps;
    int lessonId = 0, spoken = 0;

    std::vector<Use> objects, speakers;
};
