#pragma once

#include "board/MergeTask.h"
#include "economy/NewInfiniteTaskSettingData.h"

#include <functional>
#include <vector>

// How orders that are made up as the game goes find something of a fitting worth to ask for.
namespace TaskValue {
// Draws up to so many different groups from a pool, which is filled again whenever it is empty.
std::vector<int> DrawGroups(int count, std::vector<int>& pool, const std::function<void()>& refill);

// What the player has towards items of a group: the items themselves as far as they are worth less than the
// limit, and the producers that are used up in making them. Board and bag, locked or not.
int GetHeldValue(int group, int limit);

// The groups that a feed of orders asks for.
struct Groups {
    std::function<bool(int group)> include;
    std::function<std::vector<int>()> drawOne; // none when there is none
};

// What an order for the group wants. A player who has little of it and a full board is asked for two items,
// one of them something cheap of another group. Empty when nothing fits.
std::vector<MergeTask::CollectItem> GetWantedItems(
    int group, int heldValue, NewInfiniteTaskSettingData::ValueBand band, const Groups& others);

int DivideUp(int value, float divisor);
}
