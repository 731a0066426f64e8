#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "board/PlayerPurse.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/HeartManager.h"
#include "economy/ItemValueManager.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/NewChainManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "framework/DB.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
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

void ReportBought(const MergeLogic& board, int group, int level, int price)
{
    if (price == 0)
        QuillvanePlugin::GA.LogEvent(fmt::format("AdsOpenBubble:{}", ContentName(group)));
    if (!GameUtils::IsBaseContainerMainItem(group))
        return;
    const bool isTooDear = board.GetBuyBubblePrice(group, level) > board.GetCanWatchBubbleAdsCost();
    const char* how = isTooDear ? "NoAds:Buy:" : price > 0 ? "Ads:Buy:" : "Ads:Watch:";
    QuillvanePlugin::GA.LogEvent(fmt::format("Bubble:{}{}", how, level));
}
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
    return static_cast<int>(std::ceil(DifficultScore(group)
        * std::ceil(MergeBaseSettingData::Instance->bubbleTime
            * static_cast<float>(items.GetSellPrice(group, level)))));
}

int MergeLogic::GetGiftTimePrice(Ticks end) const
{
    return PlayerPurse::TimePrice(end);
}

int MergeLogic::GetContainerTimePrice(Ticks end) const
{
    return LocalUser::Current().FreeCDChance() > 0 ? 0 : PlayerPurse::TimePrice(end);
}

float MergeLogic::GetDifficultTime() const
{
    const bool hasEndlessOrders
        = LocalUser::Current().FinishMainChapter() && NewInfiniteTaskManager::Instance() != nullptr;
    return hasEndlessOrders ? NewInfiniteTaskSettingData::Instance->GetDifficultTime() : 1;
}

bool MergeLogic::Pay(int diamonds, Payment payment)
{
    LocalUser& user = LocalUser::Current();
    if (payment == Payment::SkipCd && diamonds == 0)
        user.SetFreeCDChance(std::max(user.FreeCDChance() - 1, 0));
    switch (payment) {
    case Payment::SkipCd:
        return PlayerPurse::Pay(diamonds, "SkipCd", "MainGameSkipCd", *mergeScreen);
    case Payment::SkipAutoCd:
        return PlayerPurse::Pay(diamonds, "SkipAutoCd", "MainGameSkipAutoCd", *mergeScreen);
    case Payment::OpenGift:
        return PlayerPurse::Pay(diamonds, "OpenGiftItem", "MainGameOpenGift", *mergeScreen);
    case Payment::BuyBubble:
        return PlayerPurse::Pay(diamonds, "BuyBubble", "MainGameBuyBubble", *mergeScreen);
    }
    return false;
}

int MergeLogic::GetCanWatchBubbleAdsCost() const
{
    return NewBubbleSettingData::Instance->canWatchBubbleCost;
}

void MergeLogic::OnBubbleBought(int mergeId, int price)
{
    LogAddRewardEvent(mergeId, "Bubble");
    ReportBought(*this, mergeId / 100, mergeId % 100, price);
    DB::SetInt("TotalOpenBubbles", DB::GetInt("TotalOpenBubbles") + 1);
}

void MergeLogic::BreakBubble(Position cell)
{
    const ItemPtr bubble = GetMergeItem(cell);
    if (!bubble || bubble->GetMergeItemType() != UserMergeData::MergeItemType::Bubble)
        return;
    QuillvanePlugin::GA.LogEvent("BreakBubble");
    BurstBubble(cell);
}
