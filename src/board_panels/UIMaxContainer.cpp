#include "board_panels/UIMaxContainer.h"

#include "economy_windows/UINewChain.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

void UIMaxContainer::SetData(int groupId, int mergeLevel)
{
    group = groupId;
    level = mergeLevel;
}

void UIMaxContainer::OnCreate()
{
    idleEffect = Find<Node>("UIEffect_container_Idle");
    AddClickEvent("UpBtn", [this] { OnBackKey(); });
}

void UIMaxContainer::OnPreShow()
{
    if (!MergeDataManager::Instance()->GetContainerConfig(group, level))
        return;
    idleEffect->SetActive(false);
    AppExtensions::SetSprite(
        Find<Image>("ItemIcon"), MergeDataManager::Instance()->GetItemIcon(group, level));
}

void UIMaxContainer::OnShowOver()
{
    idleEffect->SetActive(true);
}
void UIMaxContainer::OnPreHide()
{
    idleEffect->SetActive(false);
}
void UIMaxContainer::OnBackKey()
{
    CurrentUI().Pop<UINewChain>();
}
