// What waits and bubbles of the main board cost.

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "merging/ItemGroups.h"

int UIMergeItemBar::GetGiftTimePrice() const
{
    constexpr int FreeGiftGroup = 22;
    return item->groupId == FreeGiftGroup ? 0 : MergeLogic::Instance()->GetGiftTimePrice(item->giftCd);
}

int UIMergeItemBar::GetContainerTimePrice(Ticks end) const
{
    return MergeLogic::Instance()->GetContainerTimePrice(end);
}

int UIMergeItemBar::GetBuyBubblePrice(int group, int level) const
{
    return MergeLogic::Instance()->GetBuyBubblePrice(group, level);
}

bool UIMergeItemBar::IsBubbleForAds(int group) const
{
    return group == ItemGroup::Energy || group == ItemGroup::Refill
        || price <= MergeLogic::Instance()->GetCanWatchBubbleAdsCost();
}

// A producer in the bag rests to the end.
bool UIMergeItemBar::CanSkip() const
{
    return !MergeLogic::Instance()->IsBagOpen();
}
