#include "board_panels/UILineChangeNotice.h"

#include "economy/GameRewardManager.h"
#include "shell/GlobalVars.h"

namespace {
constexpr int GiftDiamonds = 20;
}

void UILineChangeNotice::OnCreate()
{
    AddClickEvent("GetBtn", [this] { OnBackKey(); });
}

void UILineChangeNotice::OnPreShow()
{
    GlobalVars::SetWaittingLineChangeNotice(false);
}

void UILineChangeNotice::OnBackKey()
{
    GameRewardManager::Instance()->AppendMoney(GiftDiamonds, "UpgradeReward").Show(WindowMode::Pop);
}
