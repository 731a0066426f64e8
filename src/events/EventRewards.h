#pragma once

#include "engine/core/Action.h"
#include "merging/MergeReward.h"

#include <span>

class Node;

// Fills the piece EventRewards: a cell for each reward, with its picture and how much of it.
void ShowEventRewards(const Node& content, std::span<const MergeReward> rewards);
// What a game has just given the player comes out of a present. Without anything, the pop-up only closes.
void ShowGrantedRewards(Action onComplete);
// A shine around what was wanted, where it has just arrived.
void PlayArrival(Node& place);
