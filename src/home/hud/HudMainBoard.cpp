#include "home/hud/HudMainBoard.h"

#include "board/MergeLogic.h"
#include "engine/widgets/Button.h"
#include "home/HudManager.h"

HudMainBoard::HudMainBoard(Node* newBoard)
    : HudBoard(newBoard)
    , startBtn(board->FindDeep("ButtonStart"))
    , buildBtn(board->FindDeep("ButtonBuild"))
{
    HudManager::AddClickEvent(startBtn->Get<Button>(), [] {
        MergeLogic::Instance()->ShowMergeArea();
        HudManager::TraceClick(HudManager::TraceBtnType::Start);
    });
}

void HudMainBoard::RefreshEvents() { }
void HudMainBoard::OnUpdate() { }
