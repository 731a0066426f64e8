#pragma once

#include "merging/BoardItem.h"
#include "merging/MergeReward.h"

#include <optional>

class MergeScreen;

// What those boards share on which the player finds resources and spends diamonds.
namespace PlayerPurse {
// False, with an offer or at least a word, when the player has too few. `source` and `purchaseSource` name the
// occasion for analytics, and for a purchase that it leads to.
bool Pay(int diamonds, const std::string& source, const char* purchaseSource, MergeScreen& screen);
int TimePrice(Ticks end); // diamonds for not waiting until then
// Gives the player a resource item's contents. Answers as what they fly to the resource bar, if they do.
std::optional<MergeReward::RewardType> Credit(const MergeData::CollectItem& resource, int itemLevel);
void ReportUsedUp(const BoardItem& item); // a producer begins to rest, or a gift is empty
}
