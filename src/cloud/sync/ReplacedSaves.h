#pragma once

#include "engine/core/Clock.h"

#include <string>

// The last few saves that gave way to another device's, as files on this device: whoever misses something
// can be helped. To play one again, it is put in the place of save.json.
namespace ReplacedSaves {
void Keep(const std::string& save, Ticks time); // one for each time
void DeleteAll();
}
