#pragma once

// Leaves a pop-up for the merge board. Players of a sub game stay there: only the pop-up closes.
void GoToBoard();
