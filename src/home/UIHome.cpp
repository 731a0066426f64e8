#include "home/UIHome.h"

#include "board/MergeLogic.h"
#include "home/HudManager.h"

void UIHome::OnCreate()
{
    AddClickEvent("ButtonPlay", [] {
        HudManager::Hide();
        MergeLogic::Instance()->ShowMergeArea();
    });
}
