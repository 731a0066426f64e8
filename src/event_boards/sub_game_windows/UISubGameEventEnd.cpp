#include "event_boards/sub_game_windows/UISubGameEventEnd.h"

#include "event_boards/sub_game_windows/UISubGameRewards.h"

UISubGameEventEnd& UISubGameEventEnd::Of(SubGame game)
{
    return SubGameWindow<UISubGameEventEnd, UIJewelMinerEventEnd, UIMasterBuilderEventEnd>(game);
}

void UISubGameEventEnd::OnCreate()
{
    AddClickEvent("ContinueBtn", [this] { OnBackKey(); });
}

void UISubGameEventEnd::OnBackKey()
{
    UIPopUp::OnBackKey();
    if (SubGameManager::HasReward(Game()))
        CurrentUI().Pop(UISubGameSettlement::Of(Game()));
    else if (auto* board = SubGameLogic::Instance())
        board->SetFlow(SubGameLogic::GameFlow::WaittingUnload);
}
