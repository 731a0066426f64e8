#pragma once

#include "engine/core/Json.h"

#include <string>
#include <vector>

// A chord of a piece, such as "Am7/G". Tones are half tones above C.
struct Chord {
    int firstBeat, beats;
    int bass, root;
    std::vector<int> tones;

    bool Has(int tone) const;
    // The key that a follower plays: "R" the bass and "V" the fifth at or above `from`; "1" the lowest tone
    // there, "2" the next one, up to "9".
    int KeyFor(char sign, int from) const;
    static bool IsSign(const std::string& note);
};

std::vector<Chord> ReadChords(const Json& description);
