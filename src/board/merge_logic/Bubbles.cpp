#include "board/GameUtils.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/HeartManager.h"
#include "economy/ItemValueManager.h"
#include "economy/NewChainManager.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <cmath>
#include <fmt/format.h>

namespace {
// Dearer chains have dearer bubbles.
float DifficultScore(int group)
{
    const auto* values = ItemValueManager::Instance();
    if (values && values->UseNewConfig())
        return 1;
    if (ChainSettingData::Instance->isNewRule)
        return NewChainManager::Instance() ? NewChainManager::Instance()->GetDifficultScore(group) : 1;
    return ChainManager::Instance() ? ChainManager::Instance()->GetDifficultScore(group) : 1;
}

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
}

void MergeLogic::KeepBubbleData(int mergeId)
{
    keptBubbleItemId = mergeId;
    keptBubblePos = selectPos;
}

int MergeLogic::GetBuyBubblePrice(int group, int level) const
{
    const auto& items = *MergeDataManager::Instance();
    if (group == ItemGroup::Refill)
        return 8;
    if (group == ItemGroup::Consolation)
        return 5;
    if (group == ItemGroup::Energy)
        return HeartManager::IsNewHeartRuleUser() ? 15 : 20;
    if (items.GetCollectConfig(group, level) || items.GetSpecialConfig(group, level))
        return 10;
    return static_cast<int>(
        std::ceil(DifficultScore(group) * static_cast<float>(items.GetBuyBubblePrice(group, level))));
}

int MergeLogic::GetCanWatchBubbleAdsCost() const
{
    return NewBubbleSettingData::Instance->canWatchBubbleCost;
}

void MergeLogic::BuyBubble(int price)
{
    if (!keptBubblePos.IsAvailable() || !PayDiamonds(price, "BuyBubble", "MainGameBuyBubble"))
        return;
    const Position cell = std::exchange(keptBubblePos, Position::UnAvailablePos);
    const int mergeId = keptBubbleItemId;
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    LogAddRewardEvent(mergeId, "Bubble");

    // While an advert ran, the bubble may have burst or been moved.
    const ItemPtr bubble = GetMergeItem(cell);
    if (bubble && bubble->rewardFromId == mergeId) {
        SetMergeItem(cell, group, level, isBagOpen);
        RefreshCell(cell);
        mergeView->PlayBlockEffect(cell, "Effect_Bubble", true, true, nullptr);
    } else
        AddRewardItem(MergeReward::Item(mergeId), true, "");

    LocalUser::Current().RefreshUseDiamond(price);
    GameAudioManager::PlaySound("sound_bubbleuse");
    LogBubble(group, level, price);
    DB::SetInt("TotalOpenBubbles", DB::GetInt("TotalOpenBubbles") + 1);
}

void MergeLogic::LogBubble(int group, int level, int price) const
{
    if (price == 0)
        QuillvanePlugin::GA.LogEvent(fmt::format("AdsOpenBubble:{}", ContentName(group)));
    if (!GameUtils::IsBaseContainerMainItem(group))
        return;
    const bool isTooDear = GetBuyBubblePrice(group, level) > GetCanWatchBubbleAdsCost();
    const char* how = isTooDear ? "NoAds:Buy:" : price > 0 ? "Ads:Buy:" : "Ads:Watch:";
    QuillvanePlugin::GA.LogEvent(fmt::format("Bubble:{}{}", how, level));
}

void MergeLogic::BreakBubble(Position cell)
{
    const ItemPtr bubble = GetMergeItem(cell);
    if (!bubble || bubble->GetMergeItemType() != UserMergeData::MergeItemType::Bubble)
        return;
    QuillvanePlugin::GA.LogEvent("BreakBubble");
    SetMergeItem(cell, ItemGroup::Consolation, 0, isBagOpen);
    RefreshCell(cell);
    mergeView->PlayBlockEffect(cell, "Effect_Bubble", true, true, nullptr);
    GameAudioManager::PlaySound("sound_bubblebreak");
}
