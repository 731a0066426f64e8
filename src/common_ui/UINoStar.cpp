#include "common_ui/UINoStar.h"

#include "board/MergeLogic.h"
#include "event_boards/SubGameLogic.h"
#include "home/HudManager.h"
#include "ui/StateUI.h"

void UINoStar::OnCreate()
{
    AddClickEvent("PlayBtn", [] {
        if (!SubGameLogic::Instance())
            CurrentUI().ClearWindowStack();
        CurrentUI().ClosePop();
        if (!SubGameLogic::Instance())
            MergeLogic::Instance()->ShowMergeArea();
    });
}

void UINoStar::OnPreShow()
{
    HudManager::PageTo(HudManager::MainPage);
}
