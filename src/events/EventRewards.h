#pragma once

#include "merging/MergeReward.h"

#include <span>

class Node;

// Fills the piece EventRewards: a cell for each reward, with its picture and how much of it.
void ShowEventRewards(const Node& content, std::span<const MergeReward> rewards);
