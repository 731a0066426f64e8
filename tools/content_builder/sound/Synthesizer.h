#pragma once

#include "engine/core/Json.h"
#include "sound/Sound.h"

#include <nlohmann/json.hpp>
#include <string>
#include <vector>

struct Performance;

// Plays short descriptions:
//     { "instrument": "marimba", "notes": "C5 E5 G5", "step": 0.07 }
// notes      letter, "#" or "b", octave; "C5+E5" together, "C5:3" three steps long, "C5!" struck harder,
//            "C5?" softer, "." a rest, "x" for what has no pitch, "|" for the eye.
//            A name from "phrases" stands for its notes, "name*4" four times.
// chords     "C Am7 F:2 G7/B:2": one a bar, or for so many beats. In "notes" then, "1" is the chord's lowest
//            tone at or above `from` (C4), "2" the next one up to "9", "R" its bass and "V" its fifth.
// step       beats from note to note (1); tempo: beats a minute (60); bar: beats in a bar (4)
// swing      where the second half of a beat begins (0.5)
// force      how hard notes are struck, 0 to 1 (0.6); it makes them brighter, too
// loose      seconds by which a player may be late (0); strum: from note to note of a chord (0)
// shift      half tones by which all notes are moved (0); slide: by which a note has moved at its end (0)
// volume     (1); of the whole, 1 is the same loudness for all sounds, and for all music
// pan        -1 left to 1 right (0); echo: how much of the room is heard (0.15)
// room       seconds until its echoes are gone (0.9, in a loop 1.6)
// loops      the end rings on into the beginning (false)
// tracks     several such descriptions at once; each may leave to the whole what it does not say
// `tempo` and `force` may change with the bars: "0:0.4 8:0.7".
class Synthesizer {
public:
    explicit Synthesizer(Json instruments);

    Sound Play(const Json& description) const; // throws when the description has a mistake
    // The tracks with all that the whole says for them.
    static std::vector<Json> TracksOf(const Json& description);
    // All that decides what is heard.
    std::string IngredientsOf(const Json& description) const;

private:
    const Json& InstrumentOf(const Json& track) const;
    Sound PlayTrack(const Json& track, const Performance& performance) const;

    Json instruments;
    std::string soundfont;
};
