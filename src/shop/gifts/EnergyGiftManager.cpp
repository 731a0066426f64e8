#include "shop/gifts/EnergyGiftManager.h"

#include "economy/GameRewardManager.h"
#include "framework/DB.h"
#include "home/HudManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/ShopManager.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/OfferDay.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/UIWindow.h"

namespace {
constexpr const char* CountKey = "EnergyGiftCount";
}

void EnergyGiftManager::OnUpdate()
{
    if (BeginsNewDay("EnergyGiftDay"))
        DB::SetInt(CountKey, 0);
}

void EnergyGiftManager::PredayLogic()
{
    OnUpdate();
}

int EnergyGiftManager::BuyCount()
{
    return DB::GetInt(CountKey);
}

bool EnergyGiftManager::CanBuy()
{
    const EnergyGiftSettingData& gift = *EnergyGiftSettingData::Instance;
    return LocalUser::Current().mergeLevel >= gift.openLevel && BuyCount() < gift.perdayLimit;
}

std::string EnergyGiftManager::GetTimeStr()
{
    return TimeUntilTomorrow();
}

std::vector<MergeReward> EnergyGiftManager::Goods()
{
    using enum MergeReward::RewardType;
    const EnergyGiftSettingData& gift = *EnergyGiftSettingData::Instance;
    return { { .type = Diamond, .count = gift.diamondCount }, { .type = Heart, .count = gift.energyCount } };
}

// Its window comes back as long as there is another one today.
void EnergyGiftManager::Buy()
{
    if (!CanBuy())
        return;
    GlobalVars::PurchaseSource = WithPlace("EnergyGift");
    const auto onGiven = [] {
        GameRewardManager::Instance()->Show(CanBuy() ? WindowMode::PopSub : WindowMode::Pop);
        HudManager::RefreshData();
    };
    ShopManager::Buy({ .purchaseCode = EnergyGiftSettingData::Instance->purchaseId,
                         .gives = Goods(),
                         .rewardSource = "EnergyGift",
                         .isLimited = true },
        onGiven);
}

void EnergyGiftManager::OnSold()
{
    DB::SetInt(CountKey, BuyCount() + 1);
}
