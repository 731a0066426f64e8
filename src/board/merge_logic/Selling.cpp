/*
 * Decides whether an item on the board may be sold, sells the selected one and takes the last sale
 * back. CanRemove turns down what is locked, waiting or of a special kind, and leaves producers to
 * CanReplaceContainer, which looks for a substitute on the board, in the bag, in the basket and in
 * the store. RemoveSelectItem keeps the sold object in removedItem, and GetRemovedItemBack charges
 * the same price to put that object back. Both work on the selected cell, so a sale can be undone
 * as long as a cell is selected.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "economy/ContainerStoreManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <algorithm>

namespace {
constexpr int SellProducersLevel = 11; // player level from which base producers can be sold

// Some goods come only from the better ones of a kind.
bool HasAnotherAsGood(UserMergeData& board, const BoardItem& item)
{
    // Compares addresses first, since the item itself lies among the values searched below and
    // would otherwise count as its own substitute. The other must be a producer at its own level,
    // because low levels of a producer chain may make nothing.
    const auto isAnother = [&item](const BoardItemPtr& other) {
        return other && other.get() != &item && other->groupId == item.groupId
            && other->mergeLevel >= item.mergeLevel && other->IsFree()
            && MergeDataManager::Instance()->GetContainerConfig(other->groupId, other->mergeLevel);
    };
    // Null when the group has no basket, hence the check before its list is searched.
    const auto* basket = board.GetContainerBag(item.groupId);
    const auto* store = ContainerStoreManager::Instance();
    return (store && isAnother(store->GetInStoreItem(item.groupId)))
        || std::ranges::any_of(board.mergeItems.Values(), isAnother)
        || std::ranges::any_of(board.bagItems.Values(), isAnother)
        || (basket && std::ranges::any_of(basket->mergeItemList, isAnother));
}

// A producer can go when a better one was made before, or when another producer makes it. Without one of its kind
// that is as good, orders for what it makes would stay for ever.
bool CanReplaceContainer(const MergeLogic& board, const BoardItem& item)
{
    // With a top level of 8, a level 5 producer can go once level 8 has been reached and another
    // free one of level 5 or more is around. One at level 8 fails the first comparison and depends
    // on the check of source groups below.
    const int maxLevel = MergeDataManager::Instance()->GetGroupMaxLevel(item.groupId);
    if (item.mergeLevel < maxLevel && board.GetMaxInfoLevel(item.groupId) == maxLevel
        && HasAnotherAsGood(*board.userMergeData, item))
        return true;
    // One source group with a producer at some level is enough.
    return std::ranges::any_of(MergeDataManager::Instance()->GetFromGroupList(item.groupId),
        [&board](int group) { return board.IsContainerGroup(group); });
}
}

bool MergeLogic::IsContainerGroup(int group) const
{
    // A group counts as soon as one of its levels has a producer config. A group whose top level
    // is below 1 skips the loop and gives false.
    const auto& items = *MergeDataManager::Instance();
    for (int level = items.GetGroupMaxLevel(group); level >= 1; --level)
        if (items.GetContainerConfig(group, level))
            return true;
    return false;
}

bool MergeLogic::CanRemove(const Item& item) const
{
    const auto& items = *MergeDataManager::Instance();
    if (!item.IsFree() || item.giftLock || item.giftCd > 0 || item.rewardCd > 0 || item.rewardFromId != 0
        || item.GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag
        || GameUtils::IsSpContainerContainerGroup(item.groupId) || GameUtils::IsMagicWand(item.Id()))
        return false;
    // Base producers need the player level as well as an empty cooldown list, so one that is still
    // recharging stays.
    if (GameUtils::IsBaseContainer(item.groupId)
        && (LocalUser::Current().mergeLevel < SellProducersLevel || !item.containerCdPart.empty()))
        return false;
    // Asks about the group, not the level, so the lower items of a producer chain are judged as
    // producers, too. The answer is final: the checks further down are not reached for them.
    if (IsContainerGroup(item.groupId))
        return CanReplaceContainer(*this, item);

    const int maxLevel = items.GetGroupMaxLevel(item.groupId);
    const auto* special = items.GetSpecialConfig(item.groupId, item.mergeLevel);
    // At its top level this item stays; below that it can go after UsedInfiniteHeart holds.
    if (special && special->item == MergeData::SpecialGameItem::InfiniteHeart)
        return item.mergeLevel != maxLevel && LocalUser::Current().UsedInfiniteHeart();
    return !special && !items.GetGiftConfig(item.groupId, item.mergeLevel)
        && !items.GetCollectConfig(item.groupId, item.mergeLevel);
}

void MergeLogic::RemoveSelectItem()
{
    const ItemPtr item = GetMergeItem(SelectPos());
    if (!item)
        return;
    // Kept before the cell is cleared. A later sale overwrites it, so one step can be undone, not
    // several.
    removedItem = item;
    RemoveMergeItem(SelectPos());
    RefreshCell(SelectPos());
    const int price = MergeDataManager::Instance()->GetSellPrice(item->groupId, item->mergeLevel);
    // At a price of 0 the item still goes, without coins or effect.
    if (price > 0) {
        LocalUser::Current().AddCoin(price, "CellItem", false);
        mergeView->PlayCollectResEffect(SelectPos(), MergeReward::RewardType::Coin, price, nullptr);
    }
    QuillvanePlugin::GA.LogEvent(
        "MergeGame:SellItem:" + MergeDataManager::Instance()->GetItemNickName(item->groupId));
}

void MergeLogic::GetRemovedItemBack()
{
    if (!removedItem || !SelectPos().IsAvailable())
        return;
    const int price
        = MergeDataManager::Instance()->GetSellPrice(removedItem->groupId, removedItem->mergeLevel);
    // Paid before removedItem is given up: when the coins don't suffice, the item stays there for
    // another try.
    if (!LocalUser::Current().UseCoin(price, "GetCellItemBack"))
        return mergeView->ShowTips("UIShopView_NoCoinTip");
    // Emptied at once, so that the same item can't be bought back twice.
    const ItemPtr item = std::exchange(removedItem, nullptr);
    // What has landed there since makes room; only a basket stays, since its producers are reached through it.
    Position cell = SelectPos();
    if (const ItemPtr newcomer = GetMergeItem(cell)) {
        if (newcomer->GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag)
            cell = GetNearestEmptyPos(cell);
        else
            QueueDisplaced(*newcomer);
    }
    SetMergeItem(cell, item, isBagOpen);
    RefreshCell(cell);
    QuillvanePlugin::GA.LogEvent("MergeGame:UndoSellItem");
    // With no cell selected, the check at the top turns a further call down.
    SetSelectPos(Position::UnAvailablePos);
}
