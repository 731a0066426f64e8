#pragma once

#include "framework/SingleInstance.h"

#include <functional>
#include <memory>

class EventBoard;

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

    // --- The board of an event's game: one at a time, until it has faded out ---
    // False while there is another one.
    bool OpenEventBoard(const std::function<std::unique_ptr<EventBoard>()>& make);
    void UpdateEventBoard(); // every frame
    void CloseEventBoard(); // at once, and without saving: its world goes

private:
    struct All;
    std::unique_ptr<All> all;
};
