#pragma once

#include <memory>
#include <string>

// The game's rules with the real content, without a window: player, energy, item chains, board and orders.
// Its time is virtual.
class HeadlessGame {
public:
    // `content` is what the content builder made. A save in `folder` is continued. `settings` is a file of remote
    // settings that the device has fetched; without one, those of earlier runs hold.
    HeadlessGame(const std::string& content, std::string folder, const std::string& settings = {});
    ~HeadlessGame();

    // Time passes for everything that runs by the clock.
    void Wait(double seconds);
    // The game is killed after its last save and started again.
    void SaveAndRestart();

private:
    struct Managers;
    void Start();

    std::string folder;
    std::unique_ptr<Managers> managers;
};
