// The piggy bank in the row, and what it gets for an order.

#include "board_view/merge_task/UIPiggyBankItem.h"
#include "common_ui/MapPopManager.h"
#include "engine/widgets/Layout.h"
#include "framework/App.h"
#include "framework/State.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/UIPiggyBankFull.h"
#include "ui/StateUI.h"

namespace {
// The news that it is full comes in between. If it can't come now, the next order brings it.
void TellWhenFull(const Action& goOn)
{
    if (!PiggyBankManager::Instance()->NeedPopFullWindow() || !MapPopManager::IsFree())
        return goOn();
    CurrentUI().Get<UIPiggyBankFull>().SetNextWindowHideOver(goOn);
    CurrentUI().Pop<UIPiggyBankFull>();
}
}

void UIMergeTask::InitPiggyBoard()
{
    if (piggyBankBoard || !PiggyBankManager::IsShown())
        return;
    Node* slot = App::Instance()->CurentState()->Pool().CreatePrefab("PiggyBankTaskItem");
    slot->SetParentKeepingLocal(&contentLayout->GetNode());
    slot->SetLocalScale(1);
    piggyBankBoard = std::make_unique<UIPiggyBankItem>(*this, slot);
}

void UIMergeTask::RefreshPiggyBankBoard()
{
    InitPiggyBoard();
    if (!piggyBankBoard)
        return;
    piggyBankBoard->Transform()->SetActive(PiggyBankManager::IsShown());
    if (!PiggyBankManager::IsShown())
        return;
    piggyBankBoard->Refresh();
    piggyBankBoard->Transform()->SetAsLastSibling();
    waittingForceRebuild = true;
}

void UIMergeTask::StartPiggyFlow()
{
    if (!piggyBankBoard || !PiggyBankManager::IsShown())
        return;
    FlowManager& flows = App::Instance()->GlobalFlowManager();
    flows.Charge("FlyDiamond").Then([this, &flows, window = shared_from_this()] {
        Node* stage = Find<Node>("AnimationPart");
        piggyBankBoard->PlayEffect(
            stage, [this, window] { ReturnPiggyBank(); }, [goOn = flows.EndOfStep()] { TellWhenFull(goOn); });
    });
}

void UIMergeTask::ReturnPiggyBank()
{
    piggyBankBoard->Transform()->SetParentKeepingLocal(&contentLayout->GetNode());
    RefreshPiggyBankBoard();
}
