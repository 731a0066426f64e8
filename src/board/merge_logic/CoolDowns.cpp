/*
 * Prices waiting times in diamonds and shortens the waits of the selected producer or gift. A
 * price comes from the time still left, PayDiamonds takes it, and the timers change only once that
 * has succeeded. ReduceCd and ReduceGiftTime cut minutes off for no diamonds of their own and turn
 * to SkipCd or OpenGiftNow with price 0 when little time is left. These actions work on selectPos,
 * so the right cell has to be selected first.
 */
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "framework/LocalizationManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/ShopPopManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"

#include <algorithm>

namespace {
constexpr Ticks TicksPerMinute = 60 * TicksPerSecond;

// Rounds up, so a started unit costs a whole diamond. With SkipConfig 60, 61 seconds left cost 2,
// 60 cost 1, and an end that has passed costs 0. The lower bound of 1 keeps the divisor above
// zero.
int TimePrice(Ticks end)
{
    const Ticks perDiamond = std::max(MergeBaseSettingData::Instance->SkipConfig, 1) * TicksPerSecond;
    const Ticks remaining = std::max<Ticks>(end - Clock::UtcNow(), 0);
    return static_cast<int>((remaining + perDiamond - 1) / perDiamond);
}
}

int MergeLogic::GetGiftTimePrice(Ticks end) const
{
    return TimePrice(end);
}

int MergeLogic::GetContainerTimePrice(Ticks end) const
{
    // Price 0 is also the sign by which SkipCd knows to use up a free chance.
    return LocalUser::Current().FreeCDChance() > 0 ? 0 : TimePrice(end);
}

float MergeLogic::GetDifficultTime() const
{
    const bool hasEndlessOrders
        = LocalUser::Current().FinishMainChapter() && NewInfiniteTaskManager::Instance() != nullptr;
    return hasEndlessOrders ? NewInfiniteTaskSettingData::Instance->GetDifficultTime() : 1;
}

// False, with an offer or at least a word, when the player has too few.
bool MergeLogic::PayDiamonds(int cost, const char* source, const char* purchaseSource)
{
    if (LocalUser::Current().UseDiamond(cost, source))
        return true;
    // The source is set before the shop window is asked for. The text tip is the fallback for when
    // no window comes up.
    GlobalVars::PurchaseSource = purchaseSource;
    if (!ShopPopManager::PopWindow(true, false))
        mergeScreen->ShowTextTips(LocalizationManager::GetLocalizationStr("UIShopView_NoDiamondTip"), 2);
    PiggyBankManager::ResetPopFull();
    return false;
}

// In a basket, the producer that it shows. One in the bag rests to the end.
MergeLogic::ItemPtr MergeLogic::SelectedProducer() const
{
    if (isBagOpen)
        return nullptr;
    const ItemPtr item = GetAreaItem(selectPos);
    if (!item || item->GetMergeItemType() != UserMergeData::MergeItemType::ContainerBag)
        return item;
    auto* basket = userMergeData->GetContainerBag(item->containerBagGroupId);
    return basket ? basket->GetItem() : nullptr;
}

void MergeLogic::SkipCd(int price)
{
    const ItemPtr producer = SelectedProducer();
    const auto* config = producer
        ? MergeDataManager::Instance()->GetContainerConfig(producer->groupId, producer->mergeLevel)
        : nullptr;
    if (!config)
        return;
    const bool isAuto = producer->autoContainerCd > 0;
    if (!isAuto && producer->containerCdPart.empty())
        return;
    if (price == 0)
        LocalUser::Current().SetFreeCDChance(std::max(LocalUser::Current().FreeCDChance() - 1, 0));

    if (isAuto) {
        // Paid by the items still missing. With autoCdPrice 10 and autoTimes 4, an item costs 10 /
        // 4 = 2 in whole numbers, so with 1 item left the price is 3 * 2 = 6.
        const int perItem = config->autoCdPrice / std::max(config->autoTimes, 1);
        price = (config->autoTimes - producer->autoContainerTimes) * perItem;
        if (!PayDiamonds(price, "SkipAutoCd", "MainGameSkipAutoCd"))
            return;
        producer->autoContainerCd = 0;
        producer->autoContainerTimes = config->autoTimes;
    } else {
        if (!PayDiamonds(price, "SkipCd", "MainGameSkipCd"))
            return;
        // The parts are end times that follow one another. Those after the first move up by the
        // time skipped: ends in 10, 20 and 30 minutes become 10 and 20.
        const Ticks skipped = producer->containerCdPart.front() - Clock::UtcNow();
        producer->containerCdPart.erase(producer->containerCdPart.begin());
        for (Ticks& end : producer->containerCdPart)
            end -= skipped;
        producer->FillContainerByPart(1);
    }
    LocalUser::Current().RefreshUseDiamond(price);
    mergeView->PlayContainerCdEnd(selectPos);
}

void MergeLogic::ReduceCd(int minutes)
{
    const ItemPtr producer = SelectedProducer();
    if (!producer || producer->containerCdPart.empty())
        return;
    const Ticks reduced = minutes * TicksPerMinute;
    if (producer->containerCdPart.front() - Clock::UtcNow() <= reduced) {
        SkipCd(0);
        return;
    }
    for (Ticks& end : producer->containerCdPart)
        end -= reduced;
}

void MergeLogic::ReduceGiftTime(int minutes)
{
    const ItemPtr gift = GetMergeItem(selectPos);
    // giftCd is 0 while no countdown runs, so there is nothing to shorten.
    if (!gift || gift->giftCd <= 0)
        return;
    if (gift->giftCd - Clock::UtcNow() <= MergeBaseSettingData::Instance->AdsReduceCD * TicksPerMinute)
        OpenGiftNow(0);
    else
        gift->giftCd -= minutes * TicksPerMinute;
}
