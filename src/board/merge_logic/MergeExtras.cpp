/*
 * Adds the extras that a merge can bring: an experience item, a bubble and a battle pass item.
 * GenMergedRewards sorts out the items that bring none and then tries the three in this order.
 * They look for a cell one after another, so an earlier extra can take the last empty one. Without
 * room the first two are dropped, while the battle pass item is left to PlaceOrQueue.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "economy/HeartManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "framework/App.h"
#include "framework/tools/EnumName.h"
#include "merging/GameRandom.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/DebugSwitch.h"
#include "sdk/QuillvanePlugin.h"

#include <fmt/format.h>

using BubbleType = NewBubbleSettingData::BubbleType;

namespace {
constexpr int ExperienceLevel = 4; // lowest merged levels that drop an experience item and a battle pass item
constexpr int BattlePassLevel = 2;

// What a bubble of a kind holds.
int BubbleContent(BubbleType type, int mergedId)
{
    // MergeObject leaves the switch and holds a copy of the merged item; the other kinds named
    // here ignore mergedId.
    switch (type) {
    case BubbleType::Enengy:
        return MergeDataManager::GetMergeId(ItemGroup::Energy, HeartManager::IsNewHeartRuleUser() ? 2 : 3);
    case BubbleType::Add40Item:
        return MergeDataManager::GetMergeId(ItemGroup::Refill, 2);
    case BubbleType::CameraItem:
        return MergeDataManager::GetMergeId(ItemGroup::CopyCamera, 2);
    case BubbleType::InfiniteHeart:
        return MergeDataManager::GetMergeId(ItemGroup::InfiniteHeart, 1);
    case BubbleType::MergeObject:
        break;
    }
    return mergedId;
}
}

void MergeLogic::GenMergedRewards(Position merged)
{
    const ItemPtr item = GetAreaItem(merged);
    // Producers and collectable items bring no extras at all.
    if (!item || item->GetMergeItemType() == UserMergeData::MergeItemType::Container
        || MergeDataManager::Instance()->GetCollectConfig(item->groupId, item->mergeLevel))
        return;
    // A merge to level 1 can bring only a bubble, level 2 or 3 also a battle pass item, and level
    // 4 or higher all three.
    if (item->mergeLevel >= ExperienceLevel)
        GenExp(merged);
    GenBubble(merged, *item);
    if (item->mergeLevel >= BattlePassLevel)
        GenBP(merged, item->mergeLevel);
}

void MergeLogic::GenExp(Position merged)
{
    const Position free = GetNearestEmptyPos(merged);
    if (!free.IsAvailable())
        return;
    AddMergeItem(free, ItemGroup::Experience, 0);
    mergeView->MergeReward(merged, free);
}

void MergeLogic::GenBubble(Position merged, const Item& item)
{
    const auto& settings = *NewBubbleSettingData::Instance;
    auto& analytics = QuillvanePlugin::GA;
    if (!settings.canGenBubbleGroup.CanGen(item.groupId))
        return;
    const Position free = GetNearestEmptyPos(merged);
    // Logged before NeedGenBubble is asked, so the event also counts merges that would have
    // brought no bubble.
    if (!free.IsAvailable()) {
        analytics.LogEvent("Bubble:Gen:AreaFull");
        return;
    }
    const int value = MergeDataManager::Instance()->GetItemSellValue(item.Id());
    if (!settings.NeedGenBubble(value, item.mergeLevel, false))
        return;

    const BubbleType type = settings.GetBubbleType(value, false);
    if (type == BubbleType::MergeObject && GameUtils::IsBaseContainerMainItem(item.groupId)) {
        // The split by price serves the statistics only; the bubble made below is the same in both
        // cases.
        const bool isTooDear = GetBuyBubblePrice(item.groupId, item.mergeLevel) > settings.canWatchBubbleCost;
        analytics.LogEvent(fmt::format("Bubble:GenType:MergeObject:{}:{}", item.groupId, item.mergeLevel));
        analytics.LogEvent(
            fmt::format("Bubble:{}Generate:{}", isTooDear ? "NoAds:" : "Ads:", item.mergeLevel));
    }
    analytics.LogEvent("Bubble:Gen:GenSuccessType:" + EnumName(type));

    // The bubble is a new item whose group and level are left unset here. Its content is in
    // rewardFromId and its end in rewardCd, bubbleExistTime seconds from now.
    auto bubble = std::make_shared<Item>();
    bubble->rewardCd = Clock::UtcNow() + settings.bubbleExistTime * TicksPerSecond;
    bubble->rewardFromId = BubbleContent(type, item.Id());
    userMergeData->mergeItems[free] = bubble;
    mergeView->MergeReward(merged, free);
}

void MergeLogic::GenBP(Position merged, int level)
{
    const auto* pass = BattlePassManager::Instance();
    // The random draw comes last, so it is made only for a pass that is active and not finished.
    if (!pass || !pass->IsActive() || pass->FinishPass() || !NeedGenFly(level))
        return;
    const bool isBetter = GameRandom::Range(0, 100) < BattlePassSettingData::Instance->highLevelPercent;
    const int mergeId = MergeDataManager::GetMergeId(ItemGroup::BattlePass, isBetter ? 1 : 0);
    // Without a cell there is no target for the flight, so no reward is shown.
    if (const Position free = PlaceOrQueue(merged, mergeId); free.IsAvailable())
        mergeView->MergeReward(merged, free);
}

bool MergeLogic::NeedGenFly(int level) const
{
    // In develop mode the test switch skips the draw, and each merge that gets this far brings an
    // item.
    if (App::DevelopMode() && DebugSwitch::Instance && DebugSwitch::Instance->OpenBubbleTest)
        return true;
    const auto& settings = *BattlePassSettingData::Instance;
    // The chance grows with the level. With basePercent 10 and percentStep 5, level 2 has 10 and
    // level 4 has 10 + 5 * 2 = 20, which is held against the number drawn.
    return settings.basePercent + settings.percentStep * (level - BattlePassLevel)
        >= GameRandom::Range(0, 100);
}
