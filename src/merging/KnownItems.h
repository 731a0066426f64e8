#pragma once

#include "merging/BoardItem.h"

// A save may hold what the game has no tables for: it was removed, or newer content brought it.
namespace KnownItems {
bool Has(int mergeId);
bool Has(const BoardItem& item); // of a bubble, what is in it
void DropOthers(std::vector<int>& mergeIds);
// An opened gift is never left empty: nothing would get it off the board.
void DropOthersIn(BoardItem& item);
}
