#pragma once

#include "event_boards/SubGameLogic.h"

#include <string>

class HeadlessGame;

// Plays the sub games as somebody does who opens one at breakfast and comes back three times, for twenty minutes
// each and without paying.
class SubGamePlayer {
public:
    explicit SubGamePlayer(HeadlessGame& ownGame)
        : game(ownGame)
    {
    }

    struct Day {
        int sittings = 0; // the last one in which there was something to do, or in which it was won
        double minutes = 0; // in which he had something to do
        bool isWon = false;
        std::string left; // on the board
        std::string fault; // what was wrong with it
    };
    Day Play(SubGameManager::SubGame which);

private:
    bool Move(SubGameLogic& board) const;
    static bool Merge(SubGameLogic& board);
    static void Drag(SubGameLogic& board, Position from, Position to);

    HeadlessGame& game;
};

// Plays both for so many days and prints how they went. False when something was wrong.
bool PlaySubGames(HeadlessGame& game, int days);
