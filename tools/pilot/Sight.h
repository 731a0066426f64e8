#pragma once

#include "engine/core/Math.h"

#include <optional>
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

// Whether that would find a point.
bool IsTouchable(std::string_view name);

// What the visible object of that name says; several are separated by blanks.
std::string ReadText(std::string_view name);

// What the game asks the player to do now: with its pointing finger, by "Tap to continue", or by a
// window's green button, or the one that closes it.
struct Request {
    enum class Kind { Tap, DoubleTap, Drag } kind;
    Vec2 place; // on the screen
};
std::optional<Request> FindRequest();

// One line for each object: its name, where its middle is in the picture, its size, and what it has.
std::string DescribeTree(std::string_view name);
}
