#pragma once

#include "engine/Engine.h"

#include <memory>

// The folders of a program that has been told none: content beside it, saves in the player's home.
EngineOptions DefaultOptions();

// Starts the engine with the game on it, the same way for the player's window and for the tools.
std::unique_ptr<Engine> StartGame(const EngineOptions& options);
