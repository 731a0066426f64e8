#include "board_panels/UIEnergyBoosterInfo.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "common_ui/UIGameTips.h"
#include "engine/widgets/Button.h"
#include "framework/GameObjectPool.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"

void UIEnergyBoosterInfo::ShowTip()
{
    CurrentUI().Get<UIEnergyBoosterInfo>().isTutorial = false;
    CurrentUI().Pop<UIEnergyBoosterInfo>();
}

void UIEnergyBoosterInfo::ShowFTUEMode()
{
    CurrentUI().Get<UIEnergyBoosterInfo>().isTutorial = true;
    CurrentUI().Pop<UIEnergyBoosterInfo>();
}

void UIEnergyBoosterInfo::OnCreate()
{
    AddClickEvent("OpenBtn", [this] { SwitchOn(); });
    AddClickEvent("LaterBtn", [this] { OnBackKey(); });
}

void UIEnergyBoosterInfo::OnPreShow()
{
    offer.Begin();
    Find<Node>("Booster_1")->SetActive(true);
    Find<Node>("Lianxian_Effect")->SetActive(false);
    Find<Node>("Continue")->SetActive(isTutorial);
    Find<Node>("Buttons")->SetActive(!isTutorial);
    Find<Button>("UIEnergyBoosterInfo_Mask")->SetEnabled(isTutorial);
}

void UIEnergyBoosterInfo::OnShowOver()
{
    Find<Node>("Lianxian_Effect")->SetActive(true);
}

void UIEnergyBoosterInfo::OnPreHide()
{
    Find<Node>("Lianxian_Effect")->SetActive(false);
    if (std::exchange(isTutorial, false))
        FlyToButton();
}

void UIEnergyBoosterInfo::SwitchOn()
{
    if (!offer.TakesTap())
        return;
    MergeLogic& board = *MergeLogic::Instance();
    board.SetBoosterAcitve(true);
    UIGameTips::ShowBoosterTips(board.IsBoosterMode());
    board.RefreshArea();
    board.RefreshBag();
    OnBackKey();
}

void UIEnergyBoosterInfo::FlyToButton()
{
    const Ref<Node> booster = Find<Node>("Booster_1");
    booster->SetActive(false);
    AgileManager::Mode1("EnergyBoosterFly")
        .Object(GameObjectPool::Instance().CreatePrefab("Effect_EnergyBoosterFly"))
        .MoveFromTo(booster->Position(), CurrentUI().Get<UIMergeItemBar>().GetBoosterButtonPos())
        .Play();
}
