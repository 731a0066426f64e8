#include "shell/UIMainLoading.h"

#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"
#include "home/HudManager.h"

void UIMainLoading::OnCreate()
{
    instance = this;
    SetProcess(0);
}

void UIMainLoading::Describe(Fields& field)
{
    field("progress", progress);
    field("progressBg", progressBg);
    field("upgradeTip", upgradeTip);
}

void UIMainLoading::SetProcess(float share)
{
    if (progress)
        progress->SetFillAmount(share);
}

void UIMainLoading::ShowUpgradeTip(bool isShown)
{
    if (upgradeTip)
        upgradeTip->SetActive(isShown);
}

void UIMainLoading::OnLoadComplete()
{
    progressBg->SetActive(false);
}

void UIMainLoading::Destory()
{
    HudManager::UnLockEvent();
    GetNode().Destroy();
}
