#include "home/hud/HudMainBoard.h"

#include "board/MergeLogic.h"
#include "engine/widgets/Button.h"
#include "home/HudManager.h"

HudMainBoard::HudMainBoard(Node* newBoard)
    : HudBoard(newBoard)
    , startBtn(board->FindDeep("ButtonStart"))
    , startPlace(startBtn->AnchoredPosition())
    , buildPlace(board->FindDeep("ButtonBuild")->AnchoredPosition())
    , buildBtn(board->FindDeep("ButtonBuild"))
    , events(*board)
{
    HudManager::AddClickEvent(startBtn->Get<Button>(), [] {
        MergeLogic::Instance()->ShowMergeArea();
        HudManager::TraceClick(HudManager::TraceBtnType::Start);
    });
}

void HudMainBoard::OnUpdate()
{
    if (second.IsDue())
        events.Refresh();
}

void HudMainBoard::OnHudShow()
{
    const Ref<Node> build = board->FindDeep("ButtonBuild");
    startBtn->SetAnchoredPosition(startPlace);
    build->SetAnchoredPosition(buildPlace);
    for (Node* button : { startBtn.Get(), build.Get() })
        button->SetLocalScale(1);
}
