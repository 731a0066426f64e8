/*
 * Leads a gift from locked, through a timed unlocking, to handing out its contents, and turns
 * resource items into credit. UnlockGift starts the wait, OpenGift ends it and sees to the
 * contents, and GiftProduce then gives one product a call until the gift is empty and goes.
 * StartUnlockGift and OpenGiftNow work on the selected cell, so the selection has to be on the
 * gift.
 */
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

bool MergeBoard::GiftProduce(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    const auto& items = *MergeDataManager::Instance();
    if (!gift || !gift->IsFree() || gift->IsRunningBubble() || gift->giftLock || gift->giftCd > 0
        || gift->products.empty() || !items.GetGiftConfig(gift->groupId, gift->mergeLevel))
        return false;
    // Space is looked for before a product is taken, so a full board costs the gift nothing.
    const Position free = GetNearestEmptyPos(cell);
    if (!free.IsAvailable()) {
        RefuseForSpace(cell);
        return false;
    }

    Give(cell, free, gift->TakeProduct());
    // The gift stays in its cell until the last product is out; that last call answers true as
    // well.
    if (!gift->products.empty())
        return true;

    OnUsedUp(*gift);
    RemoveMergeItem(cell);
    PlayBreak(cell, *gift);
    if (IsSelectPos(cell))
        SetSelectPos(Position::UnAvailablePos);
    return true;
}

void MergeBoard::UnlockGift(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    const auto* config
        = gift ? MergeDataManager::Instance()->GetGiftConfig(gift->groupId, gift->mergeLevel) : nullptr;
    if (!config)
        return;
    gift->giftLock = false;
    // An end time in ticks, not a duration: a lockTime of 60 ends sixty seconds from now.
    gift->giftCd = Clock::UtcNow() + config->lockTime * TicksPerSecond;
}

// One that lies elsewhere doesn't count.
bool MergeBoard::HasUnlockingGift() const
{
    return AreaItems().CountIf([](const ItemPtr& item) { return item && item->giftCd > 0; }) > 0;
}

// One at a time.
bool MergeBoard::StartUnlockGift()
{
    if (HasUnlockingGift()) {
        view.ShowBlockTips("tip_waitforotrherchest", selectPos, "ContainerNotGenerate", "");
        return false;
    }
    UnlockGift(selectPos);
    view.PlayContainerCdStart(selectPos);
    return true;
}

void MergeBoard::OpenGiftNow(int cost)
{
    if (Pay(cost, Payment::OpenGift))
        OpenGift(selectPos);
}

void MergeBoard::OpenGift(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    if (!gift)
        return;
    gift->giftLock = false;
    gift->giftCd = 0;
    const auto* config = MergeDataManager::Instance()->GetGiftConfig(gift->groupId, gift->mergeLevel);
    // Contents that are already there stay, such as those MergeItem gave a merged gift; they are
    // not drawn a second time.
    if (gift->products.empty() && config)
        gift->products = MergeDataManager::GetGiftProducts(*config);
    view.PlayGiftOpenEnd(cell);
}

bool MergeBoard::CollectItem(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    if (!item || !item->IsFree() || item->IsRunningBubble())
        return false;
    const auto* resource = MergeDataManager::Instance()->GetCollectConfig(item->groupId, item->mergeLevel);
    if (!resource)
        return false;
    Credit(*resource, *item, cell);
    PutItem(AreaItems(), cell, nullptr);
    view.CollectItem(*resource, cell);
    // Collecting a BP resource leaves the selection where it was.
    if (resource->type != MergeData::CollectType::BP)
        SetSelectPos(Position::UnAvailablePos);
    return true;
}
