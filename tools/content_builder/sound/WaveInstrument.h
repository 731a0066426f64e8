#pragma once

#include "sound/Performance.h"
#include "sound/Sound.h"

// Plays what is made of waves and noise, such as pops and wind. An instrument:
//     "drop": { "partials": [[1, 0.9, 0.07], [2, 0.1, 0.03]], "attack": 0.003 }
// partials   each: times the note's frequency, loudness, seconds until a third is left (at A4)
// noise      loudness of a hiss around the note (0), noiseDecay: seconds until a third of it is left (0.1)
// attack     seconds until it is there (0.002)
// release    held for the note's length, it then fades in that time (0: it fades by itself)
Sound PlayWaves(const Json& instrument, const std::vector<PlayedNote>& notes, float slide);
