/*
 * Brings rewards to the board, directly or by way of a queue. AddRewardItem queues them, except
 * for items that must be on the board at once, which may push out a cheap item. AddRewardToArea
 * later places one queued item per call, and PlaceRewardItem does the placing for both ways. What
 * finds no cell, or is pushed out, goes back into the queue through Enqueue. Level rewards are
 * kept apart in a list until SendLevelReward pays them.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "framework/tools/EnumName.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

// Compares chains and not levels: an order for any level of a chain makes the whole chain wanted.
// Without an order manager nothing is wanted.
static bool IsWantedGroup(int group)
{
    const auto* orders = MergeTaskManager::Instance();
    return orders && std::ranges::any_of(orders->currentTasks, [group](const TaskItemPtr& order) {
        return std::ranges::any_of(order->collects,
            [group](const MergeTask::CollectItem& wanted) { return ItemGroup::Of(wanted.mergeId) == group; });
    });
}

void MergeLogic::AddRewardItem(const MergeReward& reward, bool refresh, const std::string& source)
{
    if (GameUtils::IsForceAddMergeItem(reward.mergeId)) {
        ForceAddRewardItem(reward, source);
        return;
    }
    for (int i = 0; i < reward.count; ++i)
        Enqueue(MakeRewardItem(reward, source));
    userMergeData->CheckRewardItems(); // letters may bring anything
    if (refresh)
        mergeView->RefreshRewardItems();
}

void MergeLogic::Enqueue(UserMergeData::RewardItem item)
{
    auto& queue = userMergeData->rewardItems;
    // New items go to the front, where AddRewardToArea starts looking, so the latest reward is the
    // first to be placed.
    queue.insert(queue.begin(), std::move(item));
}

UserMergeData::RewardItem MergeLogic::MakeRewardItem(
    const MergeReward& reward, const std::string& source) const
{
    UserMergeData::RewardItem item { reward.mergeId,
        MergeDataManager::Instance()->GetMergeRewardProducts(reward.products, reward.fixedOrder) };
    // An empty source means no analytics. PlaceOrQueue and PlaceElsewhere use this for items that
    // are not rewards from some occasion.
    if (!source.empty()) {
        LogAddRewardEvent(item.mergeId, source);
        LogAddGiftEvent(item.mergeId, source);
        for (const int content : item.products)
            LogAddRewardEvent(content, source);
    }
    return item;
}

void MergeLogic::ForceAddRewardItem(const MergeReward& reward, const std::string& source)
{
    for (int i = 0; i < reward.count; ++i) {
        UserMergeData::RewardItem item = MakeRewardItem(reward, source);
        // An empty cell is preferred, then the cell of the cheapest item that can go. With
        // neither, even a forced item has to queue.
        Position cell = GetEmptyAreaPos();
        if (!cell.IsAvailable())
            cell = GetMinValueNoTaskPos();
        if (!cell.IsAvailable()) {
            Enqueue(std::move(item));
            continue;
        }
        // Nothing is displaced when the cell was empty. Otherwise the local pointer keeps the old
        // item alive while its cell is cleared and it is queued.
        if (const ItemPtr displaced = GetAreaItem(cell)) {
            SetMergeItem(cell, nullptr, false);
            QueueDisplaced(*displaced);
        }
        PlaceRewardItem(cell, item);
    }
    mergeView->RefreshRewardItems();
}

void MergeLogic::QueueDisplaced(const Item& item)
{
    // A bubble does not survive being pushed out; the player gets the lowest consolation item in
    // its place.
    if (item.rewardFromId > 0) // a bubble
        Enqueue({ MergeDataManager::GetMergeId(ItemGroup::Consolation, 0), {} });
    else
        Enqueue(UserMergeData::RewardItem::Of(item));
    mergeView->RefreshRewardItems();
}

// False when the item cannot be made now.
bool MergeLogic::PlaceRewardItem(Position cell, const UserMergeData::RewardItem& item)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(item.mergeId);
    // Creation can fail, as for a basket without a free chain. The caller then keeps the item
    // queued and may try the next one.
    if (!AddMergeItem(cell, group, level, false))
        return false;
    GetAreaItem(cell)->ownLevel = item.ownLevel;
    // Contents that came with the reward replace those the new item was made with, and its
    // cool-downs are dropped along with them. An empty list leaves both alone.
    if (!item.products.empty()) {
        GetAreaItem(cell)->products = item.products;
        GetAreaItem(cell)->containerCdPart.clear();
    }
    if (IsPlaying())
        mergeView->AddItemToMergeArea(item.mergeId, cell);
    return true;
}

Position MergeLogic::PlaceOrQueue(Position near, int mergeId)
{
    const Position free = GetNearestEmptyPos(near);
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    // Covers a full board as well as an item that cannot be made; either way the item is queued
    // and the caller learns that there is no cell to show.
    if (free.IsAvailable() && AddMergeItem(free, group, level))
        return free;
    AddRewardItem(MergeReward::Item(mergeId), true, "");
    return Position::UnAvailablePos;
}

void MergeLogic::PlaceElsewhere(int mergeId, Position)
{
    AddRewardItem(MergeReward::Item(mergeId), true, "");
}

bool MergeLogic::AddRewardToArea()
{
    // With the bag open, the first call merely closes it and places nothing, yet counts as
    // handled.
    if (isBagOpen) {
        CloseMergeBag();
        return true;
    }
    const Position cell = GetEmptyAreaPos();
    if (!cell.IsAvailable())
        return false;
    // A basket waits until a chain is free for it; what is behind it does not.
    auto& queue = userMergeData->rewardItems;
    for (auto item = queue.begin(); item != queue.end(); ++item)
        if (PlaceRewardItem(cell, *item)) {
            // Erasing makes the iterator invalid, so the loop has to end here.
            queue.erase(item);
            return true;
        }
    if (!queue.empty())
        mergeView->ShowTips("UI_BasketWaits");
    // False is kept for a full board. An empty queue or waiting baskets still answer true.
    return true;
}

bool MergeLogic::HasRewardItem(int mergeId) const
{
    const auto& queue = userMergeData->rewardItems;
    return std::ranges::find(queue, mergeId, &UserMergeData::RewardItem::mergeId) != queue.end();
}

// The cheapest plain item, if possible of a chain that no order wants anything of.
Position MergeLogic::GetMinValueNoTaskPos() const
{
    // Items that would themselves be forced onto the board are left out, or one forced item could
    // push out another.
    const Cells plain = userMergeData->mergeItems.FindAll([this](const ItemPtr& item) {
        return item && item->GetMergeItemType() == UserMergeData::MergeItemType::Normal && CanRemove(*item)
            && !GameUtils::IsForceAddMergeItem(item->Id());
    });
    Cells unwanted;
    std::ranges::copy_if(plain, std::back_inserter(unwanted),
        [this](Position cell) { return !IsWantedGroup(GetAreaItem(cell)->groupId); });

    // If orders want something of every candidate's chain, a wanted item is given up rather than
    // none. Among equally cheap items the first one found goes.
    const Cells& candidates = unwanted.empty() ? plain : unwanted;
    const auto cheapest = std::ranges::min_element(candidates, {}, [this](Position cell) {
        return MergeDataManager::Instance()->GetItemSellValue(GetAreaItem(cell)->Id());
    });
    return cheapest == candidates.end() ? Position::UnAvailablePos : *cheapest;
}

void MergeLogic::LogAddRewardEvent(int mergeId, const std::string& source) const
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const auto& items = *MergeDataManager::Instance();
    std::string kind;
    if (const auto* special = items.GetSpecialConfig(group, level))
        kind = "SpecialItem:Get:" + EnumName(special->item);
    else if (const auto* resource = items.GetCollectConfig(group, level))
        kind = "ResourceItem:Get:" + EnumName(resource->type);
    else
        return;
    // The logged value doubles with each level: level 0 counts 1, level 3 counts 8.
    QuillvanePlugin::GA.LogEvent(fmt::format("{}:{}", kind, source), std::ldexp(1, level));
}

void MergeLogic::LogAddGiftEvent(int mergeId, const std::string& source) const
{
    const auto* gift
        = MergeDataManager::Instance()->GetGiftConfig(ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId));
    if (!gift)
        return;
    // These are the contents the gift's configuration lists; MakeRewardItem logs those the reward
    // itself brought.
    for (const int content : MergeDataManager::GetGiftProducts(*gift))
        LogAddRewardEvent(content, source);
}

void MergeLogic::SaveLevelReward(const std::vector<MergeReward>& rewards)
{
    levelRewards.insert(levelRewards.end(), rewards.begin(), rewards.end());
}

void MergeLogic::SendLevelReward()
{
    // The list is emptied before the first reward is accepted, so no reward is paid twice and any
    // saved meanwhile waits for the next call.
    for (const MergeReward& reward : std::exchange(levelRewards, {}))
        reward.Accept("LevelReward");
}
