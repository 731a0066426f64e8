#include "board_panels/UIMergeItemBar.h"

#include "board/MergeLogic.h"
#include "board_panels/merge_item_bar/BasketContainerObj.h"
#include "board_panels/merge_item_bar/TabObject.h"
#include "board_panels/merge_item_bar/UIBattlePassItem.h"
#include "board_panels/merge_item_bar/UIMergeRaceItem.h"
#include "board_panels/merge_item_bar/UIWeeklyItem.h"
#include "engine/widgets/Graphic.h"

UIMergeItemBar::UIMergeItemBar() = default;
UIMergeItemBar::~UIMergeItemBar() = default;

void UIMergeItemBar::OnCreate()
{
    itemBoard = Find<Node>("MergeItemBoard");
    bg = Find<Node>("Bg");
    buttonGroup = Find<Node>("ButtonGroup");
    imageUnlockBag = Find<Image>("ImageUnlockBag");
    UIItemBar::OnCreate();
    MakeTabs();
    BindOwnButtons();
    BindBooster();
    BindBasket();
    BindOwnTips();
    bpItem = std::make_unique<UIBattlePassItem>(Find<Node>("BpBoard"), *this);
    weeklyItem = std::make_unique<UIWeeklyItem>(Find<Node>("WeekBoard"), *this);
    raceItem = std::make_unique<UIMergeRaceItem>(Find<Node>("RaceBoard"), *this);
}

MergeBoard* UIMergeItemBar::FindBoard() const
{
    return MergeLogic::Instance();
}

void UIMergeItemBar::OnPreShow()
{
    RefreshBpTab();
    RefreshWeeklyTab();
    RefreshRaceTab();
    bpItem->Refresh();
    weeklyItem->Refresh();
    raceItem->Refresh();
    ChangeType(curType, true, true);
    DrawAnew(); // the language may have changed
}

void UIMergeItemBar::OnUpdate()
{
    flowManager.Update();
    UIItemBar::OnUpdate();
    UpdateBasket();
    if (tabsSecond.IsDue())
        ShowOpenTabs();
    if (!LockChangeType())
        RefreshWhatEnded();
    bpItem->Update();
    weeklyItem->Update();
    raceItem->Update();
}

void UIMergeItemBar::RefreshWhatEnded()
{
    if (!bpItem->IsOfThisSeason())
        bpItem->Refresh();
    if (weeklyItem->IsOfToday())
        return;
    weeklyItem->Refresh();
    RefreshWeeklyTab();
}
