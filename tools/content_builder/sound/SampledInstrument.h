#pragma once

#include "sound/Performance.h"
#include "sound/Sound.h"

#include <string>

// Plays recorded instruments of a soundfont. Recordings differ in loudness and are often a little out of
// tune; both are measured first and put right. An instrument:
//     "harp": { "preset": "Harp", "rings": 2 }
// preset     its name in the soundfont
// key        the one key that is struck, whatever the note: for drums
// range      the lowest and the highest note that sound good (all)
// rings      seconds a note sounds on after its end (0)
// breathes   notes swell and tremble while they last; needs a preset that ends with "Expr."
// lowCut     below that many Hz it is silent (40)
Sound PlaySampled(
    const Json& instrument, const std::string& soundfont, const std::vector<PlayedNote>& notes, float slide);
