// What is selected.

#include "board_panels/UIItemBar.h"
#include "board_panels/item_bar/BlockTipBoard.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"

UIItemBar::UIItemBar() = default;
UIItemBar::~UIItemBar() = default;

void UIItemBar::OnCreate()
{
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
    for (const char* info : { "ButtonInfo", "FrontImageBg" })
        AddClickEvent(info, [this] { OpenItemInfo(); });
    BindButtons();
    BindBlockTip();
}

void UIItemBar::OnUpdate()
{
    if (timeShow && Clock::RealTime() >= nextTimeRefresh && FindBoard()) // it may be hiding
        RefreshTime();
}

void UIItemBar::SetSelectPos(Position cell, bool hideBoard)
{
    if (cell != selectPos) {
        selectPos = cell;
        ForgetDrawn();
    }
    SelectCell();
    if (hideBoard || Board().Draged())
        HideBlockTipBoard();
    else
        ShowBlockTipBoard(curBtnType);
}

void UIItemBar::ForgetDrawn()
{
    price = -1;
    curNormalBoardType = NormalBoardType::None;
    curTimeType = TimeType::None;
    curBtnType = BtnType::Empty;
}

void UIItemBar::DrawAnew()
{
    ForgetDrawn();
    Reselect();
}

void UIItemBar::SelectCell()
{
    // Another item in the same cell is drawn in full, too.
    if (const auto before = std::exchange(item, Board().GetMergeItem(selectPos)); before != item)
        ForgetDrawn();
    if (item)
        SetNormalBoardType(GetNormalBoardType());
    else if (std::exchange(curNormalBoardType, NormalBoardType::Empty) != NormalBoardType::Empty)
        DrawEmpty();
}

void UIItemBar::DrawEmpty()
{
    SetMidText({}, LocalizationManager::GetLocalizationStr(EmptyText()), false);
    SetButton(BtnType::Empty);
    SetTimeType(TimeType::Hide);
}

UIItemBar::NormalBoardType UIItemBar::GetNormalBoardType() const
{
    const auto& items = *MergeDataManager::Instance();
    if (item->giftLock)
        return NormalBoardType::Gift;
    if (item->giftCd > 0)
        return NormalBoardType::UnlockGift;
    if (item->IsRunningBubble())
        return NormalBoardType::Bubble;
    if (item->HasCharge())
        return NormalBoardType::ContainerNormal;
    if (item->autoContainerCd > 0 && item->autoProducts.empty())
        return NormalBoardType::AutoContainerCD;
    if (!item->containerCdPart.empty())
        return NormalBoardType::ContainerCD;
    if (items.GetSpecialConfig(item->groupId, item->mergeLevel))
        return NormalBoardType::SpecialItem;
    if (items.GetCollectConfig(item->groupId, item->mergeLevel))
        return NormalBoardType::CollectItem;
    return NormalBoardType::Normal;
}
