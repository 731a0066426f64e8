#pragma once

#include "merging/BoardItem.h"

// A save may hold what the game has no tables for: it was removed, or newer content brought it.
namespace KnownItems {
bool Has(int mergeId);
bool Has(const BoardItem& item); // of a bubble, what is in it
// The same for one that a save brings. A producer above the top of its chain stays in use at that level, and gets
// its own one back as soon as there is one.
bool Fit(BoardItem& item);
void DropOthers(std::vector<int>& mergeIds);
// An opened gift is never left empty: nothing would get it off the board.
void DropOthersIn(BoardItem& item);
}
