#include "economy_windows/UINewChain.h"

#include "economy/GameRewardManager.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

void UINewChain::SetIcon(int oldGroupId, int oldMergeLevel, int newGroupId, int newMergeLevel)
{
    oldId = oldGroupId * 100 + oldMergeLevel;
    newId = newGroupId * 100 + newMergeLevel;
}

void UINewChain::OnCreate()
{
    AddClickEvent("ClaimBtn", [this] { OnBackKey(); });
}

void UINewChain::OnPreShow()
{
    AppExtensions::SetSprite(Find<Image>("ItemImg"), MergeDataManager::Instance()->GetItemIcon(newId));
    AppExtensions::SetSprite(Find<Image>("OldContainer"), MergeDataManager::Instance()->GetItemIcon(oldId));
}

void UINewChain::OnBackKey()
{
    if (GameRewardManager::Instance()->HasReward())
        GameRewardManager::Instance()->Show(WindowMode::Pop);
    else
        CurrentUI().ClosePop();
}
