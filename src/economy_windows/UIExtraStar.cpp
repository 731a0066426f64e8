#include "economy_windows/UIExtraStar.h"

#include "common_ui/GoToBoard.h"
#include "economy/ExtraStarManager.h"
#include "engine/text/Text.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePassTicket.h"
#include "home/HudManager.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

void UIExtraStar::OnCreate()
{
    AddClickEvent("PlayBtn", GoToBoard);
    AddClickEvent("BpBtn", [] { CurrentUI().Pop<UIBattlePassTicket>(); });
}

void UIExtraStar::OnPreShow()
{
    HudManager::PageTo(HudManager::MainPage);
    Refresh();
}

// Wednesday may end meanwhile.
void UIExtraStar::OnUpdate()
{
    if (second.IsDue())
        Refresh();
}

// Without a battle pass to be had, nothing is said of it.
void UIExtraStar::Refresh() const
{
    const int count = ExtraStarManager::AddCount();
    Find<Text>("Count")->SetValue(fmt::format("+{}", count));
    Find<Node>("Extra")->SetActive(count > 0);
    ShowTip("Tip_1", ExtraStarManager::IsTimeActive());
    ShowTip("Tip_2", ExtraStarManager::IsBpActive());
    Find<Node>("Tip_2")->SetActive(BattlePassManager::IsOpenAble());

    const bool canBuyPass = BattlePassManager::Instance()->CanBuyTicket();
    Find<Node>("BpBtn")->SetActive(canBuyPass);
    Find<Node>("PlayBtn")->SetActive(!canBuyPass);
}

void UIExtraStar::ShowTip(std::string_view tip, bool hasBonus) const
{
    const Ref<Node> group = Find<Node>(tip);
    group->FindDeep("Green")->SetActive(hasBonus);
    group->FindDeep("Normal")->SetActive(!hasBonus);
}
