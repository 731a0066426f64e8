#pragma once

#include "sound/Sound.h"

// How loud people find it, in LUFS (ITU-R BS.1770): the mean without the quiet parts, and the loudest 0.4
// seconds.
struct Loudness {
    float mean = -70, loudest = -70;
    std::vector<float> moments; // of 0.4 seconds, one begins every 0.1 seconds
    explicit Loudness(const Sound& sound);
};
