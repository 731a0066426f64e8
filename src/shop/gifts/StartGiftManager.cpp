#include "shop/gifts/StartGiftManager.h"

#include "board_panels/UIGetMoreHeart.h"
#include "economy/GameRewardManager.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/StringHelper.h"
#include "shop/ShopManager.h"
#include "shop/UIShop.h"
#include "shop/gifts/StartGiftSettingData.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/StateUI.h"

namespace {
constexpr const char *StartKey = "StartGiftFromTime", *EndKey = "StartGiftInTime",
                     *AgainKey = "StartGiftAgainFromTime", // by a clock that is behind
                         *ClosedKey = "StartGiftClosed", *PopedKey = "StartGift_PopTip";

// While the clock is behind, the offer lasts as long again, but not for ever. Its own end stays.
Ticks EndTime()
{
    const Ticks now = GlobalVars::TimeNow(), start = DB::GetLong(StartKey), end = DB::GetLong(EndKey);
    if (now >= start)
        return end;
    const Ticks again = std::min(DB::GetLong(AgainKey, start), now);
    DB::SetLong(AgainKey, again);
    return again + end - start;
}

void RefreshShop()
{
    const UIWindowManager* windows = UIWindowManager::Instance();
    if (HudManager::IsOnPage(HudManager::ShopPage) || (windows && windows->IsActive<UIShop>()))
        MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
}

std::string PurchaseSource()
{
    const bool lacksEnergy = dynamic_cast<UIGetMoreHeart*>(CurrentUI().CurrentPop());
    return WithPlace(lacksEnergy ? "StartGiftUIGetMoreHeart" : "StartGift");
}
}

bool StartGiftManager::Closed()
{
    return DB::GetInt(ClosedKey) == 1;
}

bool StartGiftManager::IsActive()
{
    return !Closed() && LocalUser::Current().mergeLevel >= StartGiftSettingData::Instance->openLevel;
}

void StartGiftManager::StartCountDown()
{
    if (Closed() || DB::HasKey(EndKey))
        return;
    const double ticks = StartGiftSettingData::Instance->duration * static_cast<double>(TicksPerSecond);
    DB::SetLong(StartKey, GlobalVars::TimeNow());
    DB::SetLong(EndKey, GlobalVars::TimeNow() + static_cast<Ticks>(ticks));
}

// Those who are told ask here again: it has to be closed by then.
bool StartGiftManager::CanBuy()
{
    if (!IsActive() || !DB::HasKey(EndKey))
        return false;
    if (GlobalVars::TimeNow() < EndTime())
        return true;
    // By a clock that is behind, it is only away. One that stays so for a day was ahead before.
    if (GlobalVars::TimeNow() < std::min(DB::GetLong(EndKey), EndTime() + TicksPerDay))
        return false;
    if (DB::IsWriteLocked()) // another save is on its way in: it closes there
        return false;
    DB::SetInt(ClosedKey, 1);
    HudManager::RefreshData();
    RefreshShop();
    return false;
}

std::string StartGiftManager::GetTimeStr()
{
    return StringHelper::GetTimeCountDownString(std::max<Ticks>(EndTime() - GlobalVars::TimeNow(), 0));
}

// --- Buying ---

void StartGiftManager::Buy()
{
    const StartGiftSettingData& gift = *StartGiftSettingData::Instance;
    GlobalVars::PurchaseSource = PurchaseSource();
    const auto onGiven = [] {
        auto& rewards = *GameRewardManager::Instance();
        if (rewards.HasReward())
            rewards.BoxId(StartGiftSettingData::Instance->rewards.iconId).Show(WindowMode::Pop);
        HudManager::RefreshData();
        MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    };
    ShopManager::Buy({ .purchaseCode = gift.purchaseId,
                         .gives = gift.rewards.mergeRewards,
                         .rewardSource = "StarterGift",
                         .isLimited = true },
        onGiven);
}

// The weekday gifts begin tomorrow.
void StartGiftManager::OnSold()
{
    DB::SetInt(ClosedKey, 1);
    WeeklyGiftManager::OnPopTipWindow();
}

// --- Its window shows itself once a day ---

void StartGiftManager::OnPopTipWindow()
{
    DB::SetInt(PopedKey, 1);
}

bool StartGiftManager::PopedToday()
{
    return DB::GetInt(PopedKey) == 1;
}

void StartGiftManager::PredayLogic()
{
    DB::SetInt(PopedKey, 0);
}
