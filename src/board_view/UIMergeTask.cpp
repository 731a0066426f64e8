#include "board_view/UIMergeTask.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemInfo.h"
#include "board_view/merge_task/UIPiggyBankItem.h"
#include "board_view/merge_task/UISubTaskBoard.h"
#include "board_view/merge_task/UISubTaskCar.h"
#include "board_view/merge_task/UITaskItem.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/ScrollView.h"
#include "framework/MessageCenter.h"
#include "home/UIBuild.h"
#include "home/UINextRoom.h"
#include "merging/MergeDataManager.h"
#include "shell/MessageName.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

UIMergeTask::UIMergeTask() = default;
UIMergeTask::~UIMergeTask()
{
    MessageCenter::RemoveListener(MessageName::ON_FINISH_TASK, Action(this, &UIMergeTask::OnFinishTask));
}

void UIMergeTask::OnCreate()
{
    defaultItem = Find<Node>("TaskItem");
    defaultItem->SetActive(false);
    contentLayout = Find<LayoutGroup>("Content");
    scroll = Transform()->GetInChildren<ScrollView>();
    Node& row = scroll->GetNode(); // keeps its distance to the board
    row.SetAnchoredPosition(row.AnchoredPosition() + MergeLogic::Instance()->AREA_OFFSET.XY());
    buildBtn = Find<Button>("BuildItem");
    buildCount = Find<Text>("BuildCount");
    giftBtn = Find<Button>("GiftItems");
    giftImg = Find<Image>("GiftIcon");
    roomBtn = Find<Button>("RoomItem");

    AddMeantClick(buildBtn, [] {
        MergeLogic::Instance()->HideMergeArea(false);
        CurrentUI().Pop<UIBuild>().SetEnterInGame();
    });
    AddClickEvent(giftBtn, [this] { AddRewardToArea(); });
    AddMeantClick(roomBtn, [] {
        MergeLogic::Instance()->HideMergeArea(true);
        CurrentUI().Pop<UINextRoom>();
    });
    car = std::make_unique<UISubTaskCar>(*this, Find<Node>("SubTaskCarPrefab"));
    carBoard = std::make_unique<UISubTaskBoard>(*this, Find<Node>("SubTaskBoard"));
    MatchOrders();
    MessageCenter::AddListener(MessageName::ON_FINISH_TASK, Action(this, &UIMergeTask::OnFinishTask));
}

void UIMergeTask::PopItemInfo(int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    CurrentUI().Get<UIMergeItemInfo>().SetItem(group, level, true, true);
    CurrentUI().Pop<UIMergeItemInfo>();
}

void UIMergeTask::AddMeantClick(Button* button, Action onClick)
{
    AddClickEvent(button, [this, onClick = std::move(onClick)] {
        if (FtueManager::IsRunning() || rowPlace.IsNoticed())
            onClick();
    });
}

void UIMergeTask::OnPreShow()
{
    tappedOrders.clear(); // taps from before the player left
    MatchOrders();
    RefreshBuildBtn();
    RefreshGiftBtn();
    RefreshRoomBtn();
    RefreshCar();
    RefreshCarBoard();
    RefreshPiggyBankBoard();
    ShowStart();
    followsReadyCard = true;
}

void UIMergeTask::OnUpdate()
{
    carBoard->Update();
    if (std::exchange(waittingForceRebuild, false))
        Layout::Rebuild(&contentLayout->GetNode());
    if (!Processing()) {
        if (std::exchange(waittingSortItem, false)) {
            RefreshAllUsingTaskItem();
            SortCards();
        }
        ServeTapped(); // only what is still complete
    }
    FollowReadyCard();
}
