// The ticket of the battle pass. Whenever its purchase arrives, the buyer gets what he has paid for.

#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "events/battle_pass/BattlePassManager.h"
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
constexpr const char* TicketsLeftKey = "BattlePass_TicketsLeft"; // for coming seasons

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
    const BattlePassData* current = Instance()->CurrentData();
    const auto onGiven = [] {
        if (const BattlePassData* season = Instance()->CurrentData())
            ZazazEderidezIduvarive::Track_bp_progress("Buy", season->level);
        ShowTicketGoods();
    };
    ShopManager::Buy({ .purchaseCode = PurchaseCode,
                         .gives = TicketGoods(),
                         .rewardSource = "BattlePassVIP",
                         .isLimited = true,
                         .end = current ? current->finishTicks : 0 },
        onGiven);
}

std::vector<MergeReward> BattlePassManager::TicketGoods()
{
    const MergeRewards* first = GetRewardByLv(0, false);
    return first ? first->mergeRewards : std::vector<MergeReward> {};
}

// A ticket that comes too late for its season pays what was reached there, and holds now, too. One too many
// is good for the next season. But one that the player has had already, in another save, is only good for its
// own, unless that one has a ticket: then he has bought two, each on a phone that didn't know of the other. A
// season that is still to come was bought while the clock was ahead, and its ticket holds now. But in the last hours
// of a season it was bought further east, where the next one has begun: its ticket holds from then on.
void BattlePassManager::OnSold(const PurchaseOrder& order)
{
    if (IsOpenAble())
        SettlementOldUserData();
    const Ticks now = GlobalVars::TimeNow(), end = order.offerEnd;
    const bool isToCome = season && end > season->finishTicks;
    if (isToCome && !season->paid && season->finishTicks - now >= TicksPerDay)
        season->GetVip();
    else {
        const bool isSecond = HasTicket(end), wasMissed = PayMissedSeason(end);
        const bool hasEnded = wasMissed || end < (season ? season->finishTicks : now);
        const bool isForAny = !order.wasGiven || isSecond || !hasEnded;
        if (season && !season->paid && isForAny && !isToCome)
            season->GetVip();
        else if (!wasMissed && isForAny)
            DB::SetInt(TicketsLeftKey, DB::GetInt(TicketsLeftKey) + 1);
    }
    Save();
    HeartManager::CalcMaxHeart();
    HeartManager::AddHeart(TicketEnergy, "BuyBattlePass", true);
    LogWithLevel("BattlePassBuy", season ? season->level : 0);
}

bool BattlePassManager::HasTicket(Ticks end) const
{
    const auto isIt = [end](const BattlePassData& other) { return other.finishTicks == end && other.paid; };
    return (season && isIt(*season)) || std::ranges::any_of(otherSeasons, isIt);
}

bool BattlePassManager::PayMissedSeason(Ticks end)
{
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
