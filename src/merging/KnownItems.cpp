#include "merging/KnownItems.h"

#include "merging/MergeDataManager.h"

bool KnownItems::Has(int mergeId)
{
    return MergeDataManager::Instance()->IsAvailableItem(mergeId);
}

bool KnownItems::Has(const BoardItem& item)
{
    return Has(item.rewardFromId > 0 ? item.rewardFromId : item.Id());
}

bool KnownItems::Fit(BoardItem& item)
{
    const auto& items = *MergeDataManager::Instance();
    const int top = items.GetGroupMaxLevel(item.groupId);
    item.mergeLevel = std::exchange(item.ownLevel, std::nullopt).value_or(item.mergeLevel);
    if (item.IsFree() && item.mergeLevel > top && items.GetContainerConfig(item.groupId, top))
        item.ownLevel = std::exchange(item.mergeLevel, top);
    return Has(item);
}

void KnownItems::DropOthers(std::vector<int>& mergeIds)
{
    std::erase_if(mergeIds, [](int mergeId) { return !Has(mergeId); });
}

void KnownItems::DropOthersIn(BoardItem& item)
{
    for (std::vector<int>* rolled :
        { &item.products, &item.refillProducts, &item.autoProducts, &item.prepareProducts })
        DropOthers(*rolled);
    const auto* gift = MergeDataManager::Instance()->GetGiftConfig(item.groupId, item.mergeLevel);
    if (gift && item.products.empty())
        item.products = MergeDataManager::GetGiftProducts(*gift);
}
