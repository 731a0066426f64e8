/*
 * Keeps the producers of a basket sorted, strongest first, and merges pairs among them.
 * AddMergeItem sorts after adding, which puts the selection back to the first. AutoMerge repeats
 * TryMerge until no pair is left; merging shortens the list without touching curSelectIndex, and
 * GetItem corrects an index that has run past the end.
 */
#include "board/MergeLogic.h"
#include "board/UserMergeData.h"
#include "merging/MergeDataManager.h"

#include <algorithm>

UserMergeData::MergeItemPtr UserMergeData::ContainerBag::GetItem()
{
    return GetItem(curSelectIndex);
}

UserMergeData::MergeItemPtr UserMergeData::ContainerBag::GetItem(int index)
{
    if (mergeItemList.empty())
        return nullptr;
    // With three producers, index 3 becomes 0, and the selection moves there, too. A valid index
    // leaves the selection alone.
    if (index < 0 || index >= static_cast<int>(mergeItemList.size()))
        index = curSelectIndex = 0;
    return mergeItemList[index];
}

void UserMergeData::ContainerBag::AddMergeItem(const MergeItem& item)
{
    mergeItemList.push_back(std::make_shared<MergeItem>(item));
    Sort();
}

void UserMergeData::ContainerBag::Sort()
{
    // Higher levels come first, then those with more refills. Being stable, the sort keeps equal
    // ones in their order.
    std::ranges::stable_sort(mergeItemList, [](const MergeItemPtr& a, const MergeItemPtr& b) {
        if (a->mergeLevel != b->mergeLevel)
            return a->mergeLevel > b->mergeLevel;
        return a->refillProducts.size() > b->refillProducts.size();
    });
    curSelectIndex = 0;
}

bool UserMergeData::ContainerBag::AutoMerge()
{
    bool hasMerged = false;
    // Each merge removes one producer, so this ends. Levels 2, 1, 1 become 2, 2 and then 3, if the
    // chain goes that far.
    while (TryMerge())
        hasMerged = true;
    return hasMerged;
}

bool UserMergeData::ContainerBag::TryMerge()
{
    for (auto kept = mergeItemList.begin(); kept != mergeItemList.end(); ++kept) {
        const int level = (*kept)->mergeLevel;
        if (level >= MergeDataManager::Instance()->GetGroupMaxLevel((*kept)->groupId))
            continue;
        // Levels alone are compared, so the list must hold producers of a single group.
        auto twin = std::find_if(kept + 1, mergeItemList.end(),
            [level](const MergeItemPtr& other) { return other->mergeLevel == level; });
        if (twin == mergeItemList.end())
            continue;
        // Reads the twin, so it must come before the erase. The erase invalidates the iterators,
        // which is why the search starts anew on the next call.
        Merge(**kept, **twin);
        mergeItemList.erase(twin);
        return true;
    }
    return false;
}

// Producers in a basket are in no item count, so none changes.
void UserMergeData::ContainerBag::Merge(MergeItem& kept, const MergeItem& removed)
{
    MergeLogic& board = *MergeLogic::Instance();
    // Raised first: the config, the charge and the records below all go by the new level.
    ++kept.mergeLevel;
    if (const auto* config
        = MergeDataManager::Instance()->GetContainerConfig(kept.groupId, kept.mergeLevel)) {
        kept.ChargeAfterMerge(removed, *config);
        if (!board.mergeScreen->IsFtueRunning() && !board.TryEndDisuseChain(kept.groupId, kept.mergeLevel)
            && board.IsNewContainerLevel(kept.groupId, kept.mergeLevel))
            MergeLogic::ShowNewContainerUI(kept.groupId, kept.mergeLevel);
    }
    board.SetUserMergedInfo(kept.groupId, kept.mergeLevel, BookState::Merged);
}
