#include "home/UIBuild.h"

#include "board/MergeLogic.h"
#include "home/HudManager.h"

#include <utility>

void UIBuild::OnCreate() { }

void UIBuild::OnPreShow()
{
    HudManager::Hide();
}

void UIBuild::OnPreHide()
{
    if (std::exchange(enterInGame, false))
        MergeLogic::Instance()->ShowMergeArea();
    else
        HudManager::Show();
}

void UIBuild::OnUpdate() { }

void UIBuild::OnBackKey()
{
    UIPopUp::OnBackKey();
}
