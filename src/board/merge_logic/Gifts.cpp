/*
 * Takes a gift from locked to empty. UnlockGift clears the lock and starts the countdown in
 * giftCd, OpenGift sets giftCd back to 0 and fills the products, and GiftProduce then puts one
 * product on the board per call until the gift breaks. StartUnlockGift lets a countdown begin only
 * if no other gift on the board has one.
 */
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

bool MergeLogic::GiftProduce(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    const auto& items = *MergeDataManager::Instance();
    // A countdown that has run out still refuses here until OpenGift sets giftCd to 0.
    if (!gift || !gift->IsFree() || gift->IsRunningBubble() || gift->giftLock || gift->giftCd > 0
        || gift->products.empty() || !items.GetGiftConfig(gift->groupId, gift->mergeLevel))
        return false;
    const Position free = GetNearestEmptyPos(cell);
    if (!free.IsAvailable()) {
        RefuseForSpace(cell);
        return false;
    }

    // The product is taken only after a free cell is found, so a full board doesn't cost the gift
    // anything.
    const auto [group, level] = MergeDataManager::ParseMergeId(gift->TakeProduct());
    AddMergeItem(free, group, level, isBagOpen);
    mergeView->RefreshProduce(cell, free, [this, cell] { PassTapToFtue(cell); });
    if (!gift->products.empty())
        return true;

    if (items.GetGroupMaxLevel(gift->groupId) > 0)
        QuillvanePlugin::GA.LogEvent("ExplodeGiftID:" + std::to_string(gift->Id()));
    // The local pointer keeps the gift alive after its cell is emptied, so PlayBreak can still
    // read it.
    RemoveMergeItem(cell);
    PlayBreak(cell, *gift);
    return true;
}

std::vector<int> MergeLogic::GetGiftProducts(const MergeData::GiftItem& config) const
{
    return MergeDataManager::GetGiftProducts(config);
}

void MergeLogic::UnlockGift(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    const auto* config
        = gift ? MergeDataManager::Instance()->GetGiftConfig(gift->groupId, gift->mergeLevel) : nullptr;
    if (!config)
        return;
    gift->giftLock = false;
    gift->giftCd = Clock::UtcNow() + config->lockTime * TicksPerSecond;
    unlockGiftTime = Clock::LocalNow() + config->lockTime * TicksPerSecond;
}

// Gifts in the bag don't count.
bool MergeLogic::HasUnlockingGift() const
{
    return userMergeData->mergeItems.CountIf([](const ItemPtr& item) { return item && item->giftCd > 0; })
        > 0;
}

// One at a time.
bool MergeLogic::StartUnlockGift()
{
    if (HasUnlockingGift()) {
        mergeView->ShowBlockTips("tip_waitforotrherchest", selectPos, "ContainerNotGenerate", "");
        return false;
    }
    UnlockGift(selectPos);
    mergeView->PlayContainerCdStart(selectPos);
    return true;
}

bool MergeLogic::DoubleClickUnlockGift(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    // The cell has to be the selected one, because StartUnlockGift unlocks the gift at selectPos.
    return gift && gift->giftLock && gift->giftCd == 0 && StartUnlockGift();
}

void MergeLogic::OpenGiftNow(int cost)
{
    if (!PayDiamonds(cost, "OpenGiftItem", "MainGameOpenGift"))
        return;
    OpenGift(selectPos);
    LocalUser::Current().RefreshUseDiamond(cost);
}

void MergeLogic::OpenGift(Position cell)
{
    const ItemPtr gift = GetMergeItem(cell);
    if (!gift)
        return;
    gift->giftLock = false;
    gift->giftCd = 0;
    const auto* config = MergeDataManager::Instance()->GetGiftConfig(gift->groupId, gift->mergeLevel);
    // Products that the gift already has are kept, so opening it again doesn't draw new ones.
    if (gift->products.empty() && config)
        gift->products = GetGiftProducts(*config);
    mergeView->PlayGiftOpenEnd(cell);
}
