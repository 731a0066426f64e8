#pragma once

#include "RoomLook.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// What the builder makes of a room that an artist wrote. docs/rooms.md explains the file.
struct RoomContent {
    // The furniture in all its styles, or what stands there before.
    struct Bundle {
        std::string name;
        std::map<std::string, std::vector<NamedDrawing>> atlases;
        std::vector<Json> templates; // by their "name"
        void Add(const RoomLook& look, const std::string& atlas);
    };

    std::shared_ptr<const SourceJson> file;
    bool isPacked = true;
    Json record; // as the game's catalogue has it
    Json names; // English, by their language keys
    std::vector<NamedDrawing> pictures; // of the whole room, one for each style
    std::map<std::string, Json> scenes; // the whole room before and in each style, as recipes
    std::vector<Bundle> bundles;
};

// All rooms of the folder. A Mistake tells what is wrong with one.
std::vector<RoomContent> ReadRooms(
    const std::filesystem::path& folder, const Art& art, const Templates& templates);
