#pragma once

#include "framework/SingleInstance.h"

#include <memory>

// Owns every manager of the game: makes them in order, step by step as the game starts, and destroys them in
// reverse.
class GameManagers : public SingleInstance<GameManagers> {
public:
    GameManagers();
    ~GameManagers();

    // --- Once the game's data has loaded ---
    void MakeWindows();
    void MakeCloud();

    // --- While the first screen is shown ---
    void MakePlayer(); // his record, his rooms and what the rules need to know
    void MakeFeatures();

    // --- When the home is entered for the first time ---
    void MakeBoard();
    void MakeEvents();

    // At any time, once the player's level allows them.
    void StartSideOrders();

private:
    struct All;
    std::unique_ptr<All> all;
};
