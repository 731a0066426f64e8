#pragma once

#include "engine/Engine.h"

#include <memory>

// The folders of a program that has been told none: content beside it, saves in the player's home.
EngineOptions DefaultOptions();

enum class Opening { Game, Film }; // the film is only for those who have not seen it

// Starts the engine with the game on it, the same way for the player's window and for the tools. Develop mode logs
// more and has a window of its own. Throws when another game is running with the same save.
std::unique_ptr<Engine> StartGame(
    const EngineOptions& options, Opening opening = Opening::Game, bool inDevelopMode = false);
