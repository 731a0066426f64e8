#pragma once

#include <string>

// What stands before the player, for reports.

// "Saw and Wrench; Croissant", without the truck's order.
std::string OrderText();
// The board: "~" before what a cobweb holds, "#" before what lies in a box.
std::string BoardText();
