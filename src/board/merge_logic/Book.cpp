/*
 * Keeps the player's book of items: how far each level of each chain has come, stored by merge id
 * in mergedInfos. SetUserMergedInfo only ever raises a state and passes news on to the item manual
 * and to analytics. The other methods read the states to find the best level reached in a chain.
 */
#include "board/MergeLogic.h"
#include "economy/ChainSettingData.h"
#include "economy/ItemManualManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ThinkingAnalyticsUtils.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
// The best item of a chain that has come so far in the book; 0 for none.
int HighestLevel(const MergeLogic& board, int group, int state)
{
    // Walks down from the top level. With a maximum of 8 and levels up to 5 far enough along, it
    // stops at 5; gaps below that don't matter.
    int level = MergeDataManager::Instance()->GetGroupMaxLevel(group);
    while (level > 0 && board.GetUserMergedInfo(group, level) < state)
        --level;
    return std::max(level, 0);
}
}

int MergeLogic::GetUserMergedInfo(int group, int level) const
{
    const int* state = userMergeData->mergedInfos.Find(MergeDataManager::GetMergeId(group, level));
    return state ? *state : BookState::NeverMet;
}

void MergeLogic::SetUserMergedInfo(int group, int level, int state)
{
    const int mergeId = MergeDataManager::GetMergeId(group, level);
    int& known = userMergeData->mergedInfos[mergeId];
    // Marking a merged item as seen changes nothing. The book is told of a state once, since the
    // next call finds it already stored.
    if (known < state) {
        known = state;
        auto* book = ItemManualManager::Instance();
        if (state == BookState::Claimed && book)
            book->OnItemClaimed(mergeId);
        if (state == BookState::Merged && book)
            book->OnItemMerged(mergeId);
        if (state == BookState::Merged && ChainSettingData::Instance->GetTree(group))
            QuillvanePlugin::GA.LogEvent(fmt::format("ContainerMerge:{}:{}", group, level));
    }
    if (state < BookState::Seen || state > BookState::Merged)
        return;
    ThinkingAnalyticsUtils::CheckUnlockChain(group);
    ThinkingAnalyticsUtils::CheckUnlockContainer(mergeId);
    ThinkingAnalyticsUtils::CheckUnlockBook(mergeId);
}

int MergeLogic::GetMaxInfoLevel(int group) const
{
    return HighestLevel(*this, group, BookState::Merged);
}

int MergeLogic::GetMinContainerLevel(int group) const
{
    return HighestLevel(*this, group, BookState::Seen);
}

int MergeLogic::GetMinContainerLevel() const
{
    const auto levels = { GetMinContainerLevel(0), GetMinContainerLevel(3), GetMinContainerLevel(6),
        GetMinContainerLevel(9), GetMinContainerLevel(15) };
    // The weakest of the five chains decides: levels 4, 6, 3, 5 and 7 give 3.
    return std::min(levels);
}
