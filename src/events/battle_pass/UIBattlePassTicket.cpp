#include "events/battle_pass/UIBattlePassTicket.h"

#include "board_panels/UIGetMoreHeart.h"
#include "engine/text/Text.h"
#include "events/EventRewards.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shop/DiscountGroup.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/PurchasePlace.h"
#include "ui/UIWindowManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
using enum MergeReward::RewardType;
constexpr Ticks LastDays = 5 * TicksPerDay;
constexpr float ShareOfFormerPrice = 0.15f;

void Add(std::vector<MergeReward>& sums, const MergeReward& reward)
{
    const auto sum
        = std::ranges::find_if(sums, [&](const MergeReward& other) { return other.IsSame(reward); });
    if (sum != sums.end())
        sum->count += reward.count;
    else
        sums.push_back(reward);
}
}

std::vector<MergeReward> UIBattlePassTicket::AllRewards()
{
    std::vector<MergeReward> sums;
    for (const MergeReward::RewardType type : { Diamond, Coin, Heart, MergeItem })
        for (const MergeRewards& box : BattlePassSettingData::Instance->paidRewards)
            for (const MergeReward& reward : box.mergeRewards)
                if (reward.type == type && reward.count > 0)
                    Add(sums, reward);
    return sums;
}

void UIBattlePassTicket::OnCreate()
{
    ShowEventRewards(*Find<Node>("Content"), AllRewards());
    AddClickEvent("ButtonBuy", [this] { Buy(); });
    timeText = Find<Text>("TimeText");
}

void UIBattlePassTicket::OnPreShow()
{
    Find<Node>("ExtraStarTrans")->SetActive(true);
    Find<DiscountGroup>("ButtonBuy")->SetProduct(BattlePassManager::PurchaseCode);
    Find<Text>("TextFake")
        ->SetValue(QuillvanePlugin::purchase.GetStoreBeforeDiscountString(
            BattlePassManager::PurchaseCode, ShareOfFormerPrice));
    ShowFirstRewards();
    ShowLastDays();
}

void UIBattlePassTicket::ShowFirstRewards() const
{
    Find<Text>("EnergyCount")->SetValue(fmt::format("+{}", BattlePassManager::TicketEnergy));
    for (const MergeReward& reward : BattlePassManager::TicketGoods())
        if (reward.type == Diamond || reward.type == Coin)
            Find<Text>(reward.type == Diamond ? "DiamondCount" : "CoinCount")
                ->SetValue(fmt::format("+{}", reward.count));
}

// Who buys late should know how much of the season is left.
void UIBattlePassTicket::ShowLastDays() const
{
    const BattlePassData* season = BattlePassManager::Instance()->CurrentData();
    const Ticks left = season ? season->finishTicks - GlobalVars::TimeNow() : LastDays;
    Find<Text>("Joke")->SetValue(left >= LastDays
            ? LocalizationManager::GetLocalizationStr("UIBattlePassTicket_Joke")
            : FilledText("UIBattlePassTicket_LastDays", BattlePassManager::Instance()->GetDeltaTime(true),
                season->level));
}

void UIBattlePassTicket::OnUpdate()
{
    if (!second.IsDue())
        return;
    timeText->SetValue(BattlePassManager::Instance()->GetDeltaTime(true));
    ShowLastDays();
}

void UIBattlePassTicket::Buy() const
{
    BattlePassManager::BuyTicket(
        WithPlace(IsPopFrom<UIGetMoreHeart>() ? "BattlePassUIGetMoreHeart" : "BattlePass"));
}
