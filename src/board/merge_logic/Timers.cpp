/*
 * Advances the timers of an item, by one path while the bag is open and by another for the board.
 * LimitTimers adds bounds for bubbles and the magic hat to those of the base class.
 */
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "economy/MergeBaseSettingData.h"
#include "merging/MergeDataManager.h"

void MergeLogic::LimitTimers(Item& item) const
{
    MergeBoard::LimitTimers(item);
    LimitTimer(item.rewardCd, NewBubbleSettingData::Instance->bubbleExistTime);
    LimitTimer(item.boosterItemTime, MergeBaseSettingData::Instance->magicHatDuration);
}

void MergeLogic::TickItem(Position cell, Item& item)
{
    if (isBagOpen)
        return TickBagItem(cell, item);
    // The basket's own tick comes on top of the base tick, not in place of it.
    if (item.GetMergeItemType() == UserMergeData::MergeItemType::ContainerBag)
        TickBasket(cell, item);
    MergeBoard::TickItem(cell, item);
}

void MergeLogic::TickBagItem(Position cell, Item& item)
{
    // Producers refill their parts and their automatic stock; other items just wait, and their
    // display is updated while time remains.
    if (const auto* config
        = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel)) {
        const Ticks remaining = RefillParts(cell, item);
        if (RefillAutoStock(item, *config))
            mergeView->PlayContainerCdEnd(cell);
        mergeView->UpdateBagBlockCd(cell, remaining);
    } else if (const Ticks remaining = TickWait(cell, item))
        mergeView->UpdateBagBlockCd(cell, remaining);
}
