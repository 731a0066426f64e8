#include "board_panels/UIUnlockContainerStore.h"

void UIUnlockContainerStore::OnCreate()
{
    effect = Find<Node>("UIEffect_container_Idle");
}

void UIUnlockContainerStore::OnPreShow()
{
    effect->SetActive(false);
}
void UIUnlockContainerStore::OnShowOver()
{
    effect->SetActive(true);
}
void UIUnlockContainerStore::OnPreHide()
{
    effect->SetActive(false);
}
