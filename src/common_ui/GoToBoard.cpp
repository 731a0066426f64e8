#include "common_ui/GoToBoard.h"

#include "board/MergeLogic.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/TimeMergeLogic.h"
#include "ui/StateUI.h"

static bool IsOnEventBoard()
{
    return SubGameLogic::Instance() || TimeMergeLogic::Instance();
}

void GoToBoard()
{
    if (IsOnEventBoard())
        return CurrentUI().ClosePop();
    CurrentUI().ClearWindowStack();
    CurrentUI().ClosePop();
    if (!CurrentUI().CurrentPop()) // one that is awaited has come back
        MergeLogic::Instance()->ShowMergeArea();
}

bool IsOnAnyBoard()
{
    return IsOnEventBoard() || MergeLogic::IsPlayed();
}
