/*
 * Reports bought bubbles to analytics, counts them in the device's storage, and bursts a bubble on
 * request.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "framework/DB.h"
#include "merging/ItemGroups.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/local_user/UserKeys.h"

#include <fmt/format.h>

namespace {
const char* ContentName(int group)
{
    switch (group) {
    case ItemGroup::Energy:
        return "Energy";
    case ItemGroup::Refill:
        return "Refill";
    case ItemGroup::InfiniteHeart:
        return "InfiniteHeart";
    case ItemGroup::CopyCamera:
        return "Camera";
    default:
        return "MergeItem";
    }
}

void ReportBought(const MergeLogic& board, int group, int level, int price)
{
    // A price of 0 means that the bubble was opened with an ad.
    if (price == 0)
        QuillvanePlugin::GA.LogEvent(fmt::format("AdsOpenBubble:{}", ContentName(group)));
    if (!GameUtils::IsBaseContainerMainItem(group))
        return;
    // The regular price is compared here, not what was paid. With a limit of 30, a bubble priced
    // at 40 logs "NoAds:Buy:", while one at 20 logs "Ads:Buy:" if paid for and "Ads:Watch:" if
    // not.
    const bool isTooDear = board.GetBuyBubblePrice(group, level) > board.GetCanWatchBubbleAdsCost();
    const char* how = isTooDear ? "NoAds:Buy:" : price > 0 ? "Ads:Buy:" : "Ads:Watch:";
    QuillvanePlugin::GA.LogEvent(fmt::format("Bubble:{}{}", how, level));
}
}

void MergeLogic::OnBubbleBought(int mergeId, int price)
{
    LogAddRewardEvent(mergeId, "Bubble");
    ReportBought(*this, ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId), price);
    DB::SetInt(UserKeys::TotalOpenBubbles, DB::GetInt(UserKeys::TotalOpenBubbles) + 1);
}

void MergeLogic::BreakBubble(Position cell)
{
    const ItemPtr bubble = GetMergeItem(cell);
    // Other items and empty cells are left alone, so a stale position can't destroy a normal item.
    if (!bubble || bubble->GetMergeItemType() != UserMergeData::MergeItemType::Bubble)
        return;
    QuillvanePlugin::GA.LogEvent("BreakBubble");
    BurstBubble(cell);
}
