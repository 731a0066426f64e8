#include "board_panels/UIMergeItemBar.h"

#include "board_panels/merge_item_bar/BasketContainerObj.h"
#include "board_panels/merge_item_bar/BlockTipBoard.h"
#include "board_panels/merge_item_bar/TabObject.h"
#include "board_panels/merge_item_bar/UIBattlePassItem.h"
#include "board_panels/merge_item_bar/UIMergeRaceItem.h"
#include "board_panels/merge_item_bar/UIWeeklyItem.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"

UIMergeItemBar::UIMergeItemBar() = default;
UIMergeItemBar::~UIMergeItemBar() = default;

void UIMergeItemBar::OnCreate()
{
    itemBoard = Find<Node>("MergeItemBoard");
    bg = Find<Node>("Bg");
    buttonGroup = Find<Node>("ButtonGroup");
    frontImageBg = Find<Node>("FrontImageBg");
    frontImage = Find<Image>("FrontImage");
    buttonInfo = Find<Node>("ButtonInfo");
    infoMark = Find<Node>("InfoMark");
    textName = Find<Text>("TextItemName");
    textItemInfo = Find<Text>("TextItemInfo");
    textItemInfoLevel = Find<Text>("TextItemInfoLevel");
    timeTransform = Find<Node>("TimeTransform");
    textTime = Find<Text>("TwoRowTextTime");
    addItemTag = Find<Node>("AddItemTag");
    addItemCount = Find<Text>("AddItemCount");
    imageUnlockBag = Find<Image>("ImageUnlockBag");
    for (const char* info : { "ButtonInfo", "FrontImageBg" })
        AddClickEvent(info, [this] { OpenItemInfo(); });

    MakeTabs();
    BindButtons();
    BindBooster();
    BindBasket();
    BindBlockTip();
    bpItem = std::make_unique<UIBattlePassItem>(Find<Node>("BpBoard"), *this);
    weeklyItem = std::make_unique<UIWeeklyItem>(Find<Node>("WeekBoard"), *this);
    raceItem = std::make_unique<UIMergeRaceItem>(Find<Node>("RaceBoard"), *this);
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
    if (timeShow && Clock::RealTime() >= nextTimeRefresh)
        RefreshTime();
    UpdateBasket();
    bpItem->Update();
    weeklyItem->Update();
    raceItem->Update();
}
