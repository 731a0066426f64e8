#include "common_ui/GoToBoard.h"

#include "board/MergeLogic.h"
#include "event_boards/SubGameLogic.h"
#include "ui/StateUI.h"

void GoToBoard()
{
    if (SubGameLogic::Instance())
        return CurrentUI().ClosePop();
    CurrentUI().ClearWindowStack();
    CurrentUI().ClosePop();
    MergeLogic::Instance()->ShowMergeArea();
}
