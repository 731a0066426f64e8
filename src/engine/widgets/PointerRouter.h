#pragma once

#include "engine/core/Math.h"

// Brings each finger to the widget it came down on, from there to a scroll view that takes it over, and
// decides whether it ends as a click.
class PointerRouter {
public:
    // Answers whether the finger has come down on a widget.
    static bool Down(int finger, Vec2 screen);
    static void Move(int finger, Vec2 screen);
    static void Up(int finger, Vec2 screen);
    // The end of a touch that the player did not make.
    static void Cancel(int finger);
};
