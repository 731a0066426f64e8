#pragma once

#include <cstdint>
#include <string>

// How far the player of a save has come.
struct SaveProgress {
    int build = 0; // of the game that sent the save to the cloud
    std::int64_t uploadTime = 0; // then; in ticks, UTC
    int level = 1;
    int exp = 0; // within the level

    static SaveProgress OfDevice(); // as he plays now
    static SaveProgress Of(const std::string& save); // an image of the whole save

    bool IsFurtherThan(const SaveProgress& other) const;
};
