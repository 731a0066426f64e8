/*
 * Sells the subscription and keeps track of its daily benefits. Each benefit has its own key for
 * the day it was last used, so the present and the add-step discount run out separately. The Need
 * and Can methods ask whether something is due; SendDailyReward, UseAddStepDiscount and
 * OnPopTipWindow mark it as done. The flags for the trial and the tip are kept in DB.
 */
#include "shop/purchases/SubscribeManager.h"

#include "common_ui/UIGameTips.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/PaidTime.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/SubscriptionConfig.h"
#include "ui/StateUI.h"

namespace {
constexpr const char *KEY_LAST_REWARD_DATE = "KEY_LAST_REWARD_DATE_LONG",
                     *KEY_LAST_ADDSTEP_DATE = "KEY_LAST_ADDSTEP_DATE", *TipKey = "Subscribe_PopTip",
                     *CheckedKey = "CheckedSubscripe", *ExcludedKey = "ExcludeSubscripeTestUser";
constexpr int Box = 2;

bool IsDueToday(const char* key)
{
    // Both conditions are needed: a new day alone brings nothing to a player without a
    // subscription.
    return SubscribeManager::IsSubscribed() && PaidTime::IsNewDay(key);
}

void LogEvent(const std::string& name)
{
    QuillvanePlugin::GA.LogEvent(name);
    QuillvanePlugin::Firebase.LogEvent(name);
}
}

// Who had it before it was tried out is no part of the trial.
void SubscribeManager::Init()
{
    HeartManager::RefreshMaxHeart();
    if (DB::GetInt(CheckedKey) != 0)
        return;
    // Marks the check as done for good, so that somebody who subscribes later is not excluded as
    // an earlier subscriber.
    DB::SetInt(CheckedKey, 1);
    if (IsSubscribed())
        DB::SetInt(ExcludedKey, 1);
}

bool SubscribeManager::IsActive()
{
    return ModuleSwitch::Instance->Subscription.IsActive();
}

bool SubscribeManager::IsSubscribed()
{
    return QuillvanePlugin::purchase.IsSubscribe();
}

void SubscribeManager::BuySubscribe()
{
    if (IsSubscribed())
        return UIGameTips::ShowLocalizationTips("Subscribe_TipInfo_Subscribed");
    GlobalVars::PurchaseSource = "Subscription";
    ShopManager::Subscription({ .purchaseCode = SubscribePayIndex }, "Subscribe_VIP", ShowDailyReward);
}

void SubscribeManager::OnSold()
{
    HeartManager::RefreshMaxHeart();
    LogEvent("Subscribe:buy");
}

// --- Once a day ---

bool SubscribeManager::NeedSendDailyReward()
{
    return IsDueToday(KEY_LAST_REWARD_DATE);
}

void SubscribeManager::SendDailyReward()
{
    // The day begins before the present is accepted, so NeedSendDailyReward stops asking for it;
    // the save follows at once.
    PaidTime::BeginsDay(KEY_LAST_REWARD_DATE);
    SubscriptionConfig::Instance->DailyRewards.Accept("Subscribe_Daily");
    LocalUser::Current().SaveUserData();
}

void SubscribeManager::ShowDailyReward()
{
    // The present may have been sent earlier without being shown; then only the window opens.
    if (NeedSendDailyReward())
        SendDailyReward();
    GameRewardManager::Instance()
        ->BoxId(Box)
        .SetTitle(GameRewardManager::ETitle::Reward)
        .Show(WindowMode::Pop);
}

bool SubscribeManager::CanUseAddStepDiscount()
{
    return IsDueToday(KEY_LAST_ADDSTEP_DATE);
}

void SubscribeManager::UseAddStepDiscount()
{
    // Asking does not use the discount up. Whoever grants it must call this, or it stays available
    // all day.
    PaidTime::BeginsDay(KEY_LAST_ADDSTEP_DATE);
}

// --- Telling of it ---

bool SubscribeManager::NeedPopTipWindow()
{
    // This question also changes something: while the subscription is not for sale the mark is
    // cleared, so the tip shows again when it returns.
    if (!IsActive())
        DB::SetInt(TipKey, 0);
    return IsActive() && DB::GetInt(TipKey) == 0;
}

void SubscribeManager::OnPopTipWindow()
{
    DB::SetInt(TipKey, 1);
}

void SubscribeManager::LogEventSubscribePop(PopPlace place)
{
    // In the order of PopPlace: Shop is 2 and gives "Subscribe:popFromShop". A new place needs its
    // event here, or the index runs past the end.
    constexpr const char* Events[] { "Subscribe:pop", "Subscribe:popFromAddStep", "Subscribe:popFromShop" };
    LogEvent(Events[static_cast<int>(place)]);
}

void SubscribeManager::LogEventSubscribeClick()
{
    LogEvent("Subscribe:click");
}
