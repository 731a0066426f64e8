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
