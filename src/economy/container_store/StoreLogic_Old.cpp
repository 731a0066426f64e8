#include "board/MergeLogic.h"
#include "economy/container_store/StoreLogic.h"
#include "merging/ItemGroups.h"

#include <algorithm>

using ItemState = ContainerStoreManager::ItemState;

namespace {
UserMergeData::ContainerBag& BasketOf(int group)
{
    UserMergeData& data = *MergeLogic::Instance()->userMergeData;
    if (auto* basket = data.GetContainerBag(group))
        return *basket;
    return data.containerBag.emplace_back(UserMergeData::ContainerBag { .bagGroupId = group });
}
}

bool StoreLogic_Old::MoveToStore(int group, Position) const
{
    auto& store = *ContainerStoreManager::Instance();
    const ItemState before = store.GetItemState(group);
    if (before != ItemState::NewGrid && before != ItemState::OutStore)
        return true;
    const bool wasOnBoard = RemoveBasket(group);
    GatherProducers(group);
    if (!wasOnBoard) {
        // The basket may still wait among the rewards.
        auto& waiting = MergeLogic::Instance()->GetRewardItems();
        const auto basket
            = std::ranges::find(waiting, ItemGroup::Basket * 100, &UserMergeData::RewardItem::mergeId);
        if (basket != waiting.end()) {
            waiting.erase(basket);
            MergeLogic::Instance()->mergeScreen->RefreshGiftBtn();
        }
    }
    store.SetItemState(group, ItemState::InStore);
    ReportPutIn(group, before);
    return true;
}

// True when there was one on the board.
bool StoreLogic_Old::RemoveBasket(int group)
{
    MergeLogic& board = *MergeLogic::Instance();
    bool found = false;
    for (const Position cell : BoardCells) {
        const auto item = board.GetAreaItem(cell);
        if (!item || item->groupId != ItemGroup::Basket || item->containerBagGroupId != group)
            continue;
        board.RemoveAreaItem(cell);
        board.mergeView->RefreshItem(cell);
        found = true;
    }
    return found;
}

void StoreLogic_Old::GatherProducers(int group)
{
    MergeLogic& board = *MergeLogic::Instance();
    UserMergeData::ContainerBag& basket = BasketOf(group);
    bool hasGathered = false;
    for (const bool inBag : { false, true }) {
        const MergeLogic::Cells cells = board.GetItemPosByGroup(group, inBag);
        for (const Position cell : cells) {
            basket.AddMergeItem(*board.GetMergeItem(cell, inBag));
            board.SetMergeItem(cell, nullptr, inBag);
            if (inBag)
                board.mergeView->RefreshBag(cell);
            else
                board.mergeView->RefreshItem(cell);
        }
        hasGathered = hasGathered || !cells.empty();
        if (inBag && !cells.empty())
            board.mergeScreen->OnPushToBag();
    }
    if (hasGathered)
        basket.AutoMerge();
}

bool StoreLogic_Old::MoveToArea(int group) const
{
    auto& store = *ContainerStoreManager::Instance();
    MergeLogic& board = *MergeLogic::Instance();
    const Position cell = board.GetEmptyAreaPos();
    if (store.GetItemState(group) != ItemState::InStore || !cell.IsAvailable())
        return false;
    if (const UserMergeData::MergeItemPtr stored = store.GetInStoreItem(group)) { // by the newer rule
        board.userMergeData->CheckContents(*stored);
        BasketOf(group).AddMergeItem(*stored);
        store.SetInStoreItem(group, nullptr);
    }
    const auto basket = std::make_shared<UserMergeData::MergeItem>();
    basket->groupId = ItemGroup::Basket;
    basket->containerBagGroupId = group;
    board.SetMergeItem(cell, basket, false);
    board.mergeView->RefreshItem(cell);
    store.SetItemState(group, ItemState::OutStore);
    return true;
}
