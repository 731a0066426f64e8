#pragma once

#include "engine/core/Action.h"
#include "merging/MergeReward.h"

class Node;

// Shows all that a gift or package holds, each in a cell of the piece ShopGoods: diamonds, energy and up to
// six kinds of items. What has no cell is left out and logged.
void ShowGoods(const Node& board, const std::vector<MergeReward>& goods);

// On its button, as the store writes it.
void ShowPrice(const Node& board, int purchaseCode);

// A copy of an item's picture rises and goes: the item is the player's.
void ShowClaimed(const Node& picture, Action onComplete = nullptr);
// The same for one that goes to those above the board, and says so.
void ShowWaiting(const Node& picture);
