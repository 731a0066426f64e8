// The ticket of the battle pass. Whenever its purchase arrives, the buyer gets what he has paid for.

#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/battle_pass/UIBattlePass.h"
#include "framework/DB.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/MessageName.h"
#include "shop/ShopManager.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr const char *TicketForKey = "BattlePass_TicketFor", // the end of the season that it was asked for in
    *TicketsLeftKey = "BattlePass_TicketsLeft"; // for coming seasons

void ShowTicketGoods()
{
    HudManager::RefreshBPBtn();
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    auto& rewards = *GameRewardManager::Instance();
    rewards.OnAllComplete([] { CurrentUI().Pop<UIBattlePass>(); }).Show(WindowMode::Pop);
}
}

void BattlePassManager::BuyTicket(const std::string& purchaseSource)
{
    GlobalVars::PurchaseSource = purchaseSource;
    if (const BattlePassData* season = Instance()->CurrentData())
        DB::SetLong(TicketForKey, season->finishTicks);
    const auto onGiven = [] {
        if (const BattlePassData* season = Instance()->CurrentData())
            ZazazEderidezIduvarive::Track_bp_progress("Buy", season->level);
        ShowTicketGoods();
    };
    ShopManager::Buy({ .purchaseCode = PurchaseCode,
                         .gives = TicketGoods(),
                         .rewardSource = "BattlePassVIP",
                         .isLimited = true },
        onGiven);
}

std::vector<MergeReward> BattlePassManager::TicketGoods()
{
    const MergeRewards* first = GetRewardByLv(0, false);
    return first ? first->mergeRewards : std::vector<MergeReward> {};
}

// A ticket that comes too late for its season pays what was reached there, and holds now, too. One too many
// is good for the next season.
void BattlePassManager::OnSold()
{
    if (IsOpenAble())
        SettlementOldUserData();
    const bool wasMissed = PayMissedSeason();
    if (season && !season->paid)
        season->GetVip();
    else if (!wasMissed)
        DB::SetInt(TicketsLeftKey, DB::GetInt(TicketsLeftKey) + 1);
    Save();
    HeartManager::CalcMaxHeart();
    HeartManager::AddHeart(TicketEnergy, "BuyBattlePass", true);
    LogWithLevel("BattlePassBuy", season ? season->level : 0);
}

bool BattlePassManager::PayMissedSeason()
{
    const Ticks end = DB::GetLong(TicketForKey);
    DB::DeleteKey(TicketForKey);
    const auto missed = std::ranges::find(otherSeasons, end, &BattlePassData::finishTicks);
    if (missed == otherSeasons.end() || missed->paid)
        return false;
    missed->GetVip();
    if (end <= GlobalVars::TimeNow())
        Settle(*missed);
    return true;
}

bool BattlePassManager::TakeTicketLeft()
{
    const int left = DB::GetInt(TicketsLeftKey);
    if (left > 0)
        DB::SetInt(TicketsLeftKey, left - 1);
    return left > 0;
}
