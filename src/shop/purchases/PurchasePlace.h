#pragma once

#include <string>
#include <string_view>

// The occasion of a purchase with where the player is: "NoviceGiftInGame" on the board, "…InSubGame" on that
// of a sub game, else "…InHud".
std::string WithPlace(std::string_view source);
