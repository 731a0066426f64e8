/*
 * Works out what flash sales may offer from the item chains and the player's progress. OfferOf
 * picks the offer of a chain that fits the player's container level, GetCurRange joins these
 * offers, and InRange tests against the joined list. Nothing is cached, so each answer follows the
 * present state of the board, and MergeLogic and the chain settings must exist before the calls.
 */
#include "shop/FlashSalesSettingData.h"

#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "engine/core/JsonRecords.h"
#include "merging/MergeDataManager.h"

#include <algorithm>

using ChainTree = ChainSettingData::ChainTree;

namespace {
// What a chain offers follows the best producer that the player has seen. Null when it offers nothing.
const ChainTree::FlashSaleGroup* OfferOf(const ChainTree& tree)
{
    if (tree.flashSaleList.empty())
        return nullptr;
    const int last = static_cast<int>(tree.flashSaleList.size()) - 1;
    const int level = MergeLogic::Instance()->GetMinContainerLevel(tree.containerGroupId);
    // With three offers, level 5 uses the last one and a negative level the first, so the index
    // stays inside the list.
    return &tree.flashSaleList[std::clamp(level, 0, last)];
}

const ChainTree* TreeOf(int group)
{
    const ChainSettingData& chains = *ChainSettingData::Instance;
    const ChainTree* own = chains.GetTree(group);
    // The group may itself be the container of a chain; otherwise its container leads to the
    // chain. The result can still be null.
    return own ? own : chains.GetTree(ChainManager::Instance()->GetContainerId(group));
}
}

void FlashSalesSettingData::Load()
{
    Instance = RuntimeLoad<FlashSalesSettingData>();
}

std::vector<int> FlashSalesSettingData::GetCurRange()
{
    std::vector<int> range;
    for (const ChainTree* tree : ChainSettingData::Instance->GetCurrentTrees())
        if (const auto* offer = OfferOf(*tree))
            range.insert(range.end(), offer->idList.begin(), offer->idList.end());
    return range;
}

bool FlashSalesSettingData::InRange(int group, int level)
{
    // An id of level 4 in the range lets levels 0 to 4 of its group through.
    return std::ranges::any_of(GetCurRange(),
        [=](int highest) { return ItemGroup::Of(highest) == group && ItemGroup::LevelOf(highest) >= level; });
}

bool FlashSalesSettingData::AvaliableGroup(int group)
{
    const auto* tree = ChainSettingData::Instance->GetTree(ChainManager::Instance()->GetContainerId(group));
    const auto isOfGroup = [group](int mergeId) { return ItemGroup::Of(mergeId) == group; };
    const auto has = [&](const auto& offer) { return std::ranges::any_of(offer.idList, isOfGroup); };
    // Searches all offers of the chain, not just the one for the present level, so a group that
    // comes up only later passes too. A group without a chain does not.
    return tree && std::ranges::any_of(tree->flashSaleList, has);
}

int FlashSalesSettingData::GetCanBuyCount(int mergeId)
{
    const ChainTree* tree = TreeOf(ItemGroup::Of(mergeId));
    const auto* offer = tree ? OfferOf(*tree) : nullptr;
    int count = 1;
    if (offer)
        for (const auto& limit : offer->canBuyCounts)
            if (limit.minValue < MergeDataManager::Instance()->GetItemSellValue(mergeId))
                count = limit.count;
    return count;
}
