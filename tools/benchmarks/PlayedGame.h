#pragma once

#include "engine/Engine.h"

#include <memory>

// They would come between; even later lessons, while which nothing is sent to the cloud.
void SkipStoryAndLessons();

// The game itself on a screen that nobody sees, played by a new player.
class PlayedGame {
public:
    static constexpr double FrameSeconds = 1 / 60.0;

    PlayedGame(); // at home
    ~PlayedGame();
    PlayedGame(const PlayedGame&) = delete;

    void Wait(double seconds);
    void Press(const char* button); // as soon as it is there
    void Touch(); // beside everything; for ten seconds, the screen is not calm
    void Update() { engine->SkipFrame(FrameSeconds); }
    void Draw() { engine->RunFrame(FrameSeconds); }

private:
    std::unique_ptr<Engine> engine;
};
