#include "board/MergeLogic.h"
#include "economy/container_store/StoreLogic.h"
#include "merging/MergeDataManager.h"

using ItemState = ContainerStoreManager::ItemState;

bool StoreLogic_New::MoveToStore(int group, Position cell) const
{
    if (MergeLogic::Instance()->userMergeData->HasBasket(group))
        return StoreLogic_Old().MoveToStore(group, cell);
    auto& store = *ContainerStoreManager::Instance();
    const ItemState before = store.GetItemState(group);
    if (before != ItemState::NewGrid && before != ItemState::OutStore)
        return false;
    const UserMergeData::MergeItemPtr producer = TakeProducer(group, cell);
    if (!producer)
        return false;
    store.SetItemState(group, ItemState::InStore);
    store.SetInStoreItem(group, producer);
    ReportPutIn(group, before);
    return true;
}

// Takes the chain's best producer away from the board or the bag: the one in this cell, else the first one.
UserMergeData::MergeItemPtr StoreLogic_New::TakeProducer(int group, Position cell)
{
    MergeLogic& board = *MergeLogic::Instance();
    const int topLevel = MergeDataManager::Instance()->GetGroupMaxLevel(group);
    const auto take = [&](Position from, bool inBag) {
        const auto item = board.GetMergeItem(from, inBag);
        if (!item || item->groupId != group || item->mergeLevel != topLevel)
            return UserMergeData::MergeItemPtr {};
        board.SetMergeItem(from, nullptr, inBag);
        if (inBag)
            board.mergeView->RefreshBag(from);
        else
            board.mergeView->RefreshItem(from);
        return item;
    };
    if (const auto item = take(cell, false))
        return item;
    for (const Position from : BoardCells)
        for (const bool inBag : { false, true })
            if (const auto item = take(from, inBag))
                return item;
    return nullptr;
}

bool StoreLogic_New::MoveToArea(int group) const
{
    auto& store = *ContainerStoreManager::Instance();
    MergeLogic& board = *MergeLogic::Instance();
    const UserMergeData::MergeItemPtr producer = store.GetInStoreItem(group);
    if (!producer)
        return StoreLogic_Old().MoveToArea(group);
    const Position cell = board.GetEmptyAreaPos();
    if (store.GetItemState(group) != ItemState::InStore || !cell.IsAvailable())
        return false;
    board.userMergeData->CheckContents(*producer);
    board.SetMergeItem(cell, producer, false);
    board.mergeView->RefreshItem(cell);
    store.SetItemState(group, ItemState::OutStore);
    store.SetInStoreItem(group, nullptr);
    return true;
}
