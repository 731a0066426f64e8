/*
 * Prepares items as they are created and records the first time that each kind is obtained. SetUp
 * gives a magic hat its end time and a basket its chain; when it fails, the item cannot be made.
 * OnNewItem raises the book entry, which also keeps its tip from showing again.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/core/Contains.h"
#include "framework/GameDebug.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shell/ModuleSwitch.h"

#include <algorithm>

bool MergeLogic::SetUp(Item& item)
{
    const auto* special = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
    if (special && special->item == MergeData::SpecialGameItem::MagicHat)
        item.boosterItemTime
            = Clock::UtcNow() + MergeBaseSettingData::Instance->magicHatDuration * TicksPerSecond;
    // The basket is set up last, so a failure of the base setup claims no chain.
    return MergeBoard::SetUp(item) && (item.groupId != ItemGroup::Basket || SetUpBasket(item));
}

// Gives a new basket a chain of its own: the first one with producers on the board that can give something,
// else the first one without a basket.
bool MergeLogic::SetUpBasket(Item& basket)
{
    // Base chains come before the current ones, without duplicates. This order decides which chain
    // is taken when several would do.
    std::vector<int> groups = GameUtils::BaseContainer();
    if (const auto* chains = ChainManager::Instance())
        for (const int group : chains->GetCurrentChains())
            if (!Contains(groups, group))
                groups.push_back(group);
    std::erase_if(groups, [this](int group) { return userMergeData->GetContainerBag(group) != nullptr; });
    if (groups.empty()) {
        GameDebug::LogError(TAG, "Too Much ContainerBag id");
        return false;
    }

    const auto hasChargedProducer = [this](int group) {
        return std::ranges::any_of(userMergeData->mergeItems.Values(),
            [group](const ItemPtr& item) { return item && item->groupId == group && item->HasCharge(); });
    };
    const auto charged = std::ranges::find_if(groups, hasChargedProducer);
    // Say chains 3, 5 and 8 are candidates and 3 has a basket already. If only 8 has a charged
    // producer, 8 is taken; if none has, 5 is.
    basket.containerBagGroupId = charged == groups.end() ? groups.front() : *charged;
    // The new entry is what rules this chain out for the next basket.
    userMergeData->containerBag.push_back({ .bagGroupId = basket.containerBagGroupId });
    return true;
}

void MergeLogic::OnNewItem(Position cell, const Item& item)
{
    if (GetUserMergedInfo(item.groupId, item.mergeLevel) >= BookState::Merged)
        return;
    if (ModuleSwitch::Instance->ManualReward.IsActive())
        mergeView->ShowBlockTips("tip_new_item", cell, "ContainerNotGenerate", "");
    SetUserMergedInfo(item.groupId, item.mergeLevel, BookState::Merged);
}
