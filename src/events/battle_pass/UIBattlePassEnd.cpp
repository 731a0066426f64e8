#include "events/battle_pass/UIBattlePassEnd.h"

#include "economy/GameRewardManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "ui/StateUI.h"

void UIBattlePassEnd::OnCreate()
{
    AddClickEvent("CollectBtn", [this] { OnBackKey(); });
}

void UIBattlePassEnd::OnPreShow()
{
    BattlePassManager::Instance()->AcceptSettlementRewards();
}

void UIBattlePassEnd::OnBackKey()
{
    auto& rewards = *GameRewardManager::Instance();
    if (rewards.HasReward())
        rewards.Show(WindowMode::Pop);
    else
        CurrentUI().ClosePop();
}
