#pragma once

#include <string>

// Plays from the start to a merge and back, as fast as a player would, and writes what players feel of it
// into a file: a name and a number a line.
void PlayAndMeasure(const std::string& file);
