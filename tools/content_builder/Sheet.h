#pragma once

#include "Atlas.h"

// Writes all pictures of a bundle side by side with their names, to look at.
void SaveSheet(const std::vector<NamedDrawing>& drawings, const std::string& pngFile);
