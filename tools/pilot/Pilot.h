#pragma once

#include "engine/Engine.h"
#include "engine/core/Math.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Plays the game by commands. Its coordinates are those of the picture: pixels from the upper left corner.
class Pilot {
public:
    explicit Pilot(std::unique_ptr<Engine> game);
    ~Pilot();

    // Runs a command from each line until the input or the game ends. False when any of them failed.
    bool FlyByStandardInput();
    // A mistake in the command is thrown as std::runtime_error.
    void Run(std::string_view command);
    static std::string Help();

private:
    struct Command;
    static const std::vector<Command>& Commands();
    using Words = std::vector<std::string_view>;

    void Wait(const Words& words);
    void Tap(std::string_view nameOrPlace);
    void Drag(const Words& words);
    void PlaceFinger(const Words& words);
    void LiftFinger(const Words& words);
    void Follow(std::string_view secondsOrName);
    void DoAsAsked();
    void Expect(std::string_view nameAndText);
    void Shoot(std::string_view file);
    void PrintTree(std::string_view name);
    void PrintLog();
    void Press(std::string_view key);
    void ResizeScreen(const Words& words);
    void PlaceNotch(const Words& words);

    void PassTime(double seconds);
    void TouchAt(Vec2 screen);
    void Swipe(Vec2 from, Vec2 to, double seconds);

    std::unique_ptr<Engine> game;
    std::map<int, Vec2> fingers; // those that were put down one by one
    bool hasEnded = false;
    std::vector<std::string> log; // since it was last printed
};
