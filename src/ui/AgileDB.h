#pragma once

#include "ui/Agile.h"

#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// All UI animations of the game, read from the loaded bundles once at start.
class AgileDB {
public:
    static AgileDB* Instance(); // null before Load
    // Throws when a table is missing or broken.
    static void Load();
    // Reads them on another thread, so that Load has little to do once this is ready.
    static void ReadAhead();
    static bool IsReady();

    using Texts = std::map<std::string, std::string>; // of the tables, by their names
    explicit AgileDB(const Texts& texts);

    // Null for a blank or unknown name.
    const Agile* GetAgile(std::string_view name) const;
    bool Contains(std::string_view agileName) const { return GetAgile(agileName); }
    // By the id of a window's root.
    const UIWindowSchema* GetWindowSchema(std::string_view objectId) const;

private:
    template <class Data> using Table = std::unordered_map<std::string, Data>;

    void FillTweenerData(AgileData& step) const;

    Table<TweenerData_Pos> positions;
    Table<TweenerData_Scale> scales;
    Table<TweenerData_Rotation> rotations;
    Table<TweenerData_Alpha> alphas;
    Table<TweenerData_Color> colors;
    std::vector<UIWindowSchema> windows;
    Table<Agile> agiles;
};
