#pragma once

#include "Art.h"
#include "Cache.h"

#include <string>
#include <vector>

struct NamedDrawing {
    std::string name;
    Drawing drawing;
};

// Draws the pictures, each on a page of its own that is as small as can be. The answer is the parts of an atlas, packed
// as a bundle has them. `low` makes its small form, with half the pixels in each direction. The cache keeps
// each picture, so that a change draws only what it changes.
std::vector<std::string> MakeAtlas(
    const std::vector<NamedDrawing>& drawings, bool low, const Cache& pictures);
