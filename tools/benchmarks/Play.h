#pragma once

#include <string>

// Plays from the start to the board and its first window, and writes what players feel of it
// into a file: a name and a number a line.
void PlayAndMeasure(const std::string& file);
