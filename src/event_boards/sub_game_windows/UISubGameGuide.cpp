#include "event_boards/sub_game_windows/UISubGameGuide.h"

#include "board/MergeLogic.h"
#include "engine/text/Text.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/sub_game_windows/UISubGame.h"
#include "home/HudManager.h"

bool UISubGameGuide::PopIfDue(SubGame game)
{
    if (!SubGameManager::IsActive(game) || SubGameManager::PopedToday(game))
        return false;
    CurrentUI().Pop(SubGameWindow<UISubGameGuide, UIJewelMinerGuide, UIMasterBuilderGuide>(game));
    return true;
}

void UISubGameGuide::OnCreate()
{
    timeText = Find<Text>("TimeText");
    AddClickEvent("PlayBtn", GoToGames);
}

void UISubGameGuide::OnPreShow()
{
    SubGameManager::SetPopedToday(Game(), true);
    SubGameManager::InitCountDown();
}

void UISubGameGuide::OnUpdate()
{
    if (second.IsDue())
        timeText->SetValue(SubGameManager::GetTimeStr(Game()));
}

void UISubGameGuide::GoToGames()
{
    CurrentUI().ClosePop();
    const auto turn = [] { HudManager::PageTo(HudManager::SubGamePage); };
    if (const auto* board = SubGameLogic::Instance()) // a new level has led here from there
        UISubGame::Of(board->CurrentSubGame()).TriggerBackKey();
    if (MergeLogic::IsPlayed())
        MergeLogic::Instance()->HideMergeArea(true, turn);
    else
        turn();
}
