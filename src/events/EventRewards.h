#pragma once

#include "engine/core/Action.h"
#include "merging/MergeReward.h"

#include <span>
#include <string>
#include <vector>

class Node;

// Fills the piece EventRewards: a cell for each reward, with its picture and how much of it.
void ShowEventRewards(const Node& content, std::span<const MergeReward> rewards);
// What a game has just given the player comes out of a present. Without anything, the pop-up only closes.
void ShowGrantedRewards(Action onComplete);
// What a play has earned so far, in place of what was kept before; nothing once it has paid. A game that is killed
// meanwhile takes nothing from the player, and does not undo a loss either: he gets it at the next start.
void KeepForLater(const std::string& play, const std::vector<MergeReward>& rewards);
std::vector<MergeReward> KeptForLater(const std::string& play);
void GiveWhatWasLeft(const std::string& play); // with the home
// A shine around what was wanted, where it has just arrived.
void PlayArrival(Node& place);
