#pragma once

#include <string>
#include <string_view>

// The occasion of a purchase with where the player is: "NoviceGiftInGame" on the board, "…InSubGame" on that
// of a sub game, else "…InHud".
std::string WithPlace(std::string_view source);
// The same for offers that count the sub games as home: "PiggyBankInGame" or "PiggyBankInHud".
std::string WithBoardOrHud(std::string_view source);
