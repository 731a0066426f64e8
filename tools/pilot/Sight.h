#pragma once

#include "engine/core/Math.h"

#include <string>
#include <string_view>

// What the pilot can see of the game: where objects are and whether a finger reaches them.
namespace Sight {
// Between the picture's pixels, counted from its upper left corner, and the screen's, from the lower left
// one.
Vec2 FromPicture(Vec2 place);

// A point of the screen where the top-most visible object of that name, or whose path ends like that, gets
// the touch. Otherwise a std::runtime_error says what is in the way.
Vec2 FindTouchable(std::string_view name);

// One line for each object: its name, where its middle is in the picture, its size, and what it has.
std::string DescribeTree(std::string_view name);
}
