#pragma once

#include <string>

// Opens one screen after the other, and writes into a file how long the main thread worked for the worst frame
// of each: a name and seconds a line.
void OpenAndMeasure(const std::string& file);
