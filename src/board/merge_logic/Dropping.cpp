/*
 * Decides what happens to a dragged item that is let go on the bag button or on another item.
 * DropBeside leaves the choice between store and bag to TakeAway and resets the block when that
 * refuses. UseOn first tries the effect of a special item and then the basket. They all take
 * touchBeginPos as the cell that the item came from, so it has to be kept until they are done.
 */
#include "board/MergeLogic.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "engine/input/Input.h"
#include "merging/MergeDataManager.h"

namespace {
using ItemType = UserMergeData::MergeItemType;

// Without a store the state counts as Using and the answer is false. That matters because
// MoveToStore uses the store without a null check.
bool HasPlaceInStore(int group)
{
    using enum ContainerStoreManager::ItemState;
    const auto* store = ContainerStoreManager::Instance();
    const auto state = store ? store->GetItemState(group) : Using;
    return state == NewGrid || state == OutStore;
}
}

// Off the board there is only the bag button to drop on.
void MergeLogic::DropBeside(const Item& item, const Touch& touch)
{
    if (!mergeView->IsInBagBtnArea(touch.position) || !TakeAway(item))
        mergeView->ResetSelectBlock(touchBeginPos, true);
    else if (mergeScreen->GetFtueStep() == MergeScreen::FtueStep::DragItemToBag)
        mergeScreen->OnFtueStepDone();
}

// Into the container store or into the bag.
bool MergeLogic::TakeAway(const Item& item)
{
    if (!IsBagUnlock()) {
        mergeView->OnPushToBag(false, Position::UnAvailablePos);
        mergeView->ShowTips("UI_BagNotUnlock");
        return false;
    }
    // A basket goes into the store or nowhere: when there is no place for it, the bag is not
    // tried.
    if (item.GetMergeItemType() == ItemType::ContainerBag) {
        if (!HasPlaceInStore(item.containerBagGroupId))
            return false;
        MoveToStore(item.containerBagGroupId, { -1, -1 });
        return true;
    }
    const bool isBestProducer = item.GetMergeItemType() == ItemType::Container
        && item.mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(item.groupId);
    // Only a producer of the top level goes to the store, and only under the new rule. If one of
    // the conditions fails, the bag below is still tried.
    if (ChainSettingData::Instance->isNewRule && isBestProducer && HasPlaceInStore(item.groupId)) {
        MoveToStore(item.groupId, touchBeginPos);
        return true;
    }

    const Position free = GetEmptyBagPos();
    if (free.IsAvailable())
        PushToBag(touchBeginPos, free);
    // Also called when the bag is full, so that the view can respond to the refused drop.
    mergeView->OnPushToBag(free.IsAvailable(), free);
    if (!free.IsAvailable())
        return false;
    mergeView->ResetHelpPos();
    SetSelectPos(Position::UnAvailablePos, true);
    return true;
}

void MergeLogic::MoveToStore(int group, Position cell)
{
    ContainerStoreManager::Instance()->MoveToStore(group, cell);
    mergeScreen->OnPushToBag();
    mergeView->ShowTips("UIContainerStore_MovedIn"); // it does not lie in the bag
    SetSelectPos(Position::UnAvailablePos, true);
}

bool MergeLogic::UseOn(const Item& item, const Item& target, Position to)
{
    const auto* special = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
    // ProcessSpecialItem acts at once, so it comes after the checks. If it declines, the item can
    // still go into a basket.
    if (special && special->item != MergeData::SpecialGameItem::InfiniteHeart
        && item.mergeLevel >= special->unlockLevel
        && ProcessSpecialItem(touchBeginPos, to, special->item, item.mergeLevel)) {
        SetSelectPos(to);
        return true;
    }
    return DropIntoBasket(item, target, to);
}

bool MergeLogic::DropIntoBasket(const Item& item, const Item& target, Position to)
{
    if (target.GetMergeItemType() != ItemType::ContainerBag || target.containerBagGroupId != item.groupId)
        return false;
    auto* basket = userMergeData->GetContainerBag(item.groupId);
    if (!basket)
        return false;
    // The item is added before its cell is emptied, as the cell may be what keeps the referenced
    // item alive.
    basket->AddMergeItem(item);
    SetMergeItem(touchBeginPos, nullptr, false);
    mergeView->RefreshItem(to);
    mergeView->RefreshItem(touchBeginPos);
    if (basket->AutoMerge())
        mergeView->PlayBlockEffect(to, "Effect_Container_Merge", true, false, nullptr);
    mergeView->PlayBlockAnimation(to, "Ani_ContainerClick");
    SetSelectPos(to);
    return true;
}
