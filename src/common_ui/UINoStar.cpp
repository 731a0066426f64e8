#include "common_ui/UINoStar.h"

#include "common_ui/GoToBoard.h"
#include "home/HudManager.h"

void UINoStar::OnCreate()
{
    AddClickEvent("PlayBtn", GoToBoard);
}

void UINoStar::OnPreShow()
{
    HudManager::PageTo(HudManager::MainPage);
}
