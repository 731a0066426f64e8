#include "shop/gifts/WeeklyGiftManager.h"

#include "common_ui/WindowSurroundings.h"
#include "economy/GameRewardManager.h"
#include "engine/core/Clock.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/tools/EnumName.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/ModuleSwitch.h"
#include "shop/ShopManager.h"
#include "shop/gifts/OfferDay.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIMixGift.h"
#include "shop/gifts/UIRefillGift.h"
#include "shop/gifts/UIScissorGift.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr const char *PopedKey = "WeeklyGift_PopTip", *BoughtKey = "WeeklyGift_BoughtToday";
constexpr int BoxId = 3;

bool StartDay()
{
    if (!BeginsNewDay("WeeklyGiftDay"))
        return false;
    DB::DeleteKey(PopedKey);
    DB::DeleteKey(BoughtKey);
    return true;
}
}

WeeklyGiftManager::WeeklyGiftManager()
    : SingleInstance(TakeNewest {})
{
}

bool WeeklyGiftManager::IsOpenAble()
{
    return ModuleSwitch::Instance->WeeklyGift.IsActive() && StartGiftManager::Closed();
}

bool WeeklyGiftManager::CanBuy() const
{
    return IsOpenAble() && !BoughtToday() && CurrentGift() && GameBundleManager::HasLoaded(Bundle);
}

const WeeklyGiftManager::WeeklyGiftItem* WeeklyGiftManager::CurrentGift() const
{
    const int today = DateTime::FromTicks(GlobalVars::TimeNow()).dayOfWeek;
    for (const WeeklyGiftItem& gift : WeeklyGiftSettingData::Instance->configs)
        if (std::ranges::count(gift.openDay, today))
            return &gift;
    return nullptr;
}

std::string WeeklyGiftManager::GetTimeStr() const
{
    return TimeUntilTomorrow();
}

// --- Days ---

void WeeklyGiftManager::PerDayLogic()
{
    StartDay();
}

// A gift that is being bought stays until then.
void WeeklyGiftManager::OnUpdate()
{
    if (WindowSurroundings::AwaitsAnswer() || !StartDay())
        return;
    if (dynamic_cast<UIWeeklyGift*>(CurrentUI().CurrentPop()))
        CurrentUI().ClosePop();
    HudManager::RefreshData();
}

// --- Buying ---

bool WeeklyGiftManager::BoughtToday() const
{
    return DB::GetInt(BoughtKey) == 1;
}

void WeeklyGiftManager::BuyItem()
{
    const WeeklyGiftItem* gift = CurrentGift();
    if (!gift || BoughtToday())
        return;
    const std::string name = EnumName(gift->type);
    GlobalVars::PurchaseSource = WithBoardOrHud(name);
    const auto onGiven = [] {
        GameRewardManager::Instance()->BoxType(0).BoxId(BoxId).Show(WindowMode::Pop);
        HudManager::RefreshData();
    };
    ShopManager::Buy({ .purchaseCode = gift->purchaseId,
                         .gives = gift->rewards.mergeRewards,
                         .rewardSource = name,
                         .isLimited = true },
        onGiven);
}

void WeeklyGiftManager::OnSold(int purchaseCode)
{
    const WeeklyGiftItem* gift = CurrentGift();
    if (gift && gift->purchaseId == purchaseCode)
        DB::SetInt(BoughtKey, 1);
}

// --- Its window ---

void WeeklyGiftManager::OnPopTipWindow()
{
    DB::SetInt(PopedKey, 1);
}

bool WeeklyGiftManager::NeedPopWindow() const
{
    return CanBuy() && DB::GetInt(PopedKey) != 1;
}

void WeeklyGiftManager::PopWindow(bool asSubWindow)
{
    const auto pop = [asSubWindow]<class Window>(const Window*) {
        StateUI& windows = CurrentUI();
        asSubWindow ? windows.PopSub<Window>() : windows.Pop<Window>();
    };
    const WeeklyGiftItem* gift = CurrentGift();
    if (!gift)
        return;
    using enum WeeklyGiftSettingData::WeeklyGift;
    if (gift->type == RefillGift)
        pop(static_cast<const UIRefillGift*>(nullptr));
    else if (gift->type == ScissorGift)
        pop(static_cast<const UIScissorGift*>(nullptr));
    else if (gift->type == MixGift)
        pop(static_cast<const UIMixGift*>(nullptr));
}
