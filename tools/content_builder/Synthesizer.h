#pragma once

#include "SourceJson.h"

#include <string>
#include <vector>

// Stereo sound, 44,100 frames a second.
struct Sound {
    static constexpr int Rate = 44100;
    std::vector<float> left, right;

    std::string ToOgg() const; // equal sounds give equal bytes
};

// Plays short descriptions:
//     { "instrument": "marimba", "notes": "C5 E5 G5", "step": 0.07 }
// notes      letter, "#" or "b", octave; "C5+E5" together, "C5:3" three steps long, "." a rest, "|" for the
// eye.
//            A name from "phrases" stands for its notes.
// step       beats from note to note (1); tempo: beats a minute (60)
// volume     (1), pan: -1 left to 1 right (0), slide: half tones by which a note has moved at its end (0)
// tracks     several such descriptions at once; each may leave to the whole what it does not say
// echo       how much of a room is heard (0.15); loops: the end rings on into the beginning
class Synthesizer {
public:
    explicit Synthesizer(const Json& instruments)
        : instruments(instruments)
    {
    }
    Sound Play(const Json& description) const; // throws when the description has a mistake

private:
    const Json& instruments;
};
