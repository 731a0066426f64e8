/*
 * Adds the player's place to a purchase source for analytics; in WithPlace a sub game being played
 * takes precedence over the board.
 */
#include "shop/purchases/PurchasePlace.h"

#include "board/MergeLogic.h"
#include "event_boards/SubGameLogic.h"

std::string WithPlace(std::string_view source)
{
    const bool isInSubGame = SubGameLogic::Instance() && SubGameLogic::Instance()->IsPlaying();
    return isInSubGame ? std::string(source) + "InSubGame" : WithBoardOrHud(source);
}

std::string WithBoardOrHud(std::string_view source)
{
    const bool isOnBoard = MergeLogic::IsPlayed();
    return std::string(source) + (isOnBoard ? "InGame" : "InHud");
}
