#include "board/GameUtils.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/GameDebug.h"
#include "shell/ModuleSwitch.h"

#include <algorithm>

bool MergeLogic::AddMergeItem(Position cell, int group, int level, bool toBag)
{
    if (group == -1) {
        Items(toBag)[cell] = nullptr;
        return true;
    }
    auto item = std::make_shared<Item>();
    item->groupId = group;
    item->mergeLevel = level;
    SetUpContainer(*item);
    SetUpGift(*item);
    SetUpMagicHat(*item);
    if (group == ItemGroup::Basket && !SetUpBasket(*item))
        return false;

    Items(toBag)[cell] = item;
    AddItemCount(item->Id(), 1);
    Discover(cell, group, level);
    return true;
}

void MergeLogic::SetUpContainer(Item& item) const
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    if (!config)
        return;
    if (config->emptyInit && config->isAuto)
        item.StartAutoStock(*config);
    else if (config->emptyInit)
        item.StartCoolDowns(*config);
    else if (config->isAuto)
        item.autoContainerTimes = config->autoTimes;
    else if (config->overType != MergeData::ContainerItem::OverType::CD)
        item.products = MergeDataManager::Instance()->GetContainerProducts(*config, config->times);
    else
        item.FillContainerByPart(0);
}

void MergeLogic::SetUpGift(Item& item) const
{
    const auto* config = MergeDataManager::Instance()->GetGiftConfig(item.groupId, item.mergeLevel);
    if (!config)
        return;
    item.giftLock = config->lockTime > 0;
    item.products = GetGiftProducts(*config);
}

void MergeLogic::SetUpMagicHat(Item& item) const
{
    const auto* config = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
    if (config && config->item == MergeData::SpecialGameItem::MagicHat)
        item.boosterItemTime
            = Clock::UtcNow() + MergeBaseSettingData::Instance->magicHatDuration * TicksPerSecond;
}

// Gives a new basket a chain of its own: the first one with producers on the board that can give something,
// else the first one without a basket.
bool MergeLogic::SetUpBasket(Item& basket)
{
    std::vector<int> groups = GameUtils::BaseContainer();
    if (const auto* chains = ChainManager::Instance())
        for (const int group : chains->GetCurrentChains())
            if (std::ranges::find(groups, group) == groups.end())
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
    basket.containerBagGroupId = charged == groups.end() ? groups.front() : *charged;
    userMergeData->containerBag.push_back({ .bagGroupId = basket.containerBagGroupId });
    return true;
}

void MergeLogic::Discover(Position cell, int group, int level)
{
    if (GetUserMergedInfo(group, level) > 1)
        return;
    if (ModuleSwitch::Instance->ManualReward.IsActive())
        mergeView->ShowBlockTips("tip_new_item", cell, "ContainerNotGenerate", "");
    SetUserMergedInfo(group, level, 2);
}
