/*
 * Sets the diamond prices for bubbles, gifts and cool-downs and carries out the payments. Fixed
 * prices apply to special groups and to resources, the rest follow the selling price. A free
 * cool-down chance appears as a price of 0 in GetContainerTimePrice, and Pay uses that chance up
 * when such a price comes back to it.
 */
#include "board/MergeLogic.h"
#include "board/NewBubbleSettingData.h"
#include "board/PlayerPurse.h"
#include "economy/HeartManager.h"
#include "economy/ItemChains.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <cmath>

// Dearer chains have dearer bubbles.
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
    // Rounded up twice, which can cost more than rounding once: with a bubble time of 1.5, a
    // selling price of 5 and a factor of 2, 7.5 becomes 8 and the price 16 instead of 15.
    return static_cast<int>(std::ceil(ItemChains::PriceFactor(group)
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
    // A factor of 1 leaves times unchanged for players without endless orders.
    return hasEndlessOrders ? NewInfiniteTaskSettingData::Instance->GetDifficultTime() : 1;
}

bool MergeLogic::Pay(int diamonds, Payment payment)
{
    LocalUser& user = LocalUser::Current();
    // Only a free skip spends a chance. The lower limit of 0 matters because the price can be 0
    // without any chance left.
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
    // Reached only by a payment that has no case above; it counts as not paid.
    return false;
}

int MergeLogic::GetCanWatchBubbleAdsCost() const
{
    return NewBubbleSettingData::Instance->canWatchBubbleCost;
}
