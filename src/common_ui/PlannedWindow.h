#pragma once

#include <string>
#include <string_view>

// Answers for what the game does not have yet. Who builds such a window opens it where one of these was
// called.

// To a tap: a quiet line says that it is still to come.
void OpenPlannedWindow(std::string_view windowName);
// To a tap on what opens at a level of the player: the text tells it, unless the player is past it.
void OpenPlannedWindow(std::string_view windowName, int openLevel, const std::string& lockedText);
// It would have come by itself: nobody misses it.
void SkipPlannedWindow(std::string_view windowName);
