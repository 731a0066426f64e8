#pragma once

// Leaves a pop-up for the merge board. Players of an event's game stay there, and so do those to whom a window
// comes back that is awaited: only the pop-up closes.
void GoToBoard();
// Whether the player is on a board, be it an event's. Otherwise whoever covered the home screen brings it back.
bool IsOnAnyBoard();
