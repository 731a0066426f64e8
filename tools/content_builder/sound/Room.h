#pragma once

#include "sound/Sound.h"

// Adds what a warm room of that many seconds answers to `sent`. In a loop, the answers to its end are heard
// at its beginning.
void AddRoom(Sound& to, const Sound& sent, float seconds, bool loops);
