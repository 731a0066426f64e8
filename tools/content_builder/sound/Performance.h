#pragma once

#include "engine/core/Json.h"

#include <vector>

// One note of a track, as it is played.
struct PlayedNote {
    float start, length; // in seconds
    int key; // half tones; 60 is C4
    float force; // how hard it is struck: 0 to 1
    float beat, beats; // where it stands in the score, and how long
};

// The notes of one track and how many seconds it lasts. Synthesizer.h tells all that a track may say.
struct Performance {
    std::vector<PlayedNote> notes;
    float seconds = 0;

    // Players differ by their number: no two are late in the same way.
    Performance(const Json& track, std::size_t number);
};
