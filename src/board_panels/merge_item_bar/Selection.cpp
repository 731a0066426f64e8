// What is selected, and which of the bar's boards tells about it.

#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_view/UIMergeTask.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

using ItemType = UserMergeData::MergeItemType;

void UIMergeItemBar::SetSelectPos(Position cell, bool hideBoard)
{
    if (cell != selectPos) {
        selectPos = cell;
        ForgetDrawn();
    }
    const bool showedOther = std::exchange(itemId, -1) >= 0;
    SelectCell();
    if (showedOther)
        CurrentUI().Get<UIMergeTask>().RefreshAllUsingTaskItem();
    if (hideBoard || MergeLogic::Instance()->Draged())
        HideBlockTipBoard();
    else
        ShowBlockTipBoard(curBtnType);
}

void UIMergeItemBar::ForgetDrawn()
{
    curBag = -1;
    price = -1;
    curMidBoardType = MidBoardType::None;
    curNormalBoardType = NormalBoardType::None;
    curTimeType = TimeType::None;
    curBtnType = BtnType::Empty;
}

void UIMergeItemBar::DrawAnew()
{
    ForgetDrawn();
    Reselect();
}

void UIMergeItemBar::SelectCell()
{
    const MergeLogic& board = *MergeLogic::Instance();
    // Another item in the same cell is drawn in full, too.
    if (const auto before = std::exchange(item, board.GetMergeItem(selectPos)); before != item)
        ForgetDrawn();
    if (item && item->GetMergeItemType() == ItemType::ContainerBag)
        return SetMidBoardType(MidBoardType::Basket);
    const bool isNextBagCell
        = !item && board.IsBagOpen() && selectPos.IsAvailable() && board.GetBagLockLevel(selectPos) == 1;
    if (!item && !isNextBagCell)
        return SetMidBoardType(selectPos == BoosterUsePos ? MidBoardType::Booster : MidBoardType::Empty);
    SetMidBoardType(MidBoardType::Normal);
    SetNormalBoardType(item ? GetNormalBoardType() : NormalBoardType::BagUnlock);
}

UIMergeItemBar::NormalBoardType UIMergeItemBar::GetNormalBoardType() const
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

void UIMergeItemBar::SetMidBoardType(MidBoardType type)
{
    if (type == curMidBoardType)
        return;
    curMidBoardType = type;
    const bool isBasket = type == MidBoardType::Basket, isBooster = type == MidBoardType::Booster;
    frontImageBg->SetActive(type != MidBoardType::Empty);
    boosterBoard->SetActive(isBooster);
    bg->SetActive(!isBasket && !isBooster);
    buttonGroup->SetActive(!isBasket);
    containerBagBoard->SetActive(isBasket);
    basketButtonGroup->SetActive(isBasket);
    if (type == MidBoardType::Normal)
        return;

    curNormalBoardType = NormalBoardType::None;
    if (isBasket)
        RefreshBasketBoard();
    else if (isBooster) {
        RefreshBoosterBoard(false);
        SetButton(BtnType::Booster);
    } else {
        SetMidText({}, LocalizationManager::GetLocalizationStr("UIMergeItemBar_Empty"), false);
        SetButton(BtnType::Empty);
    }
    SetTimeType(TimeType::Hide);
}

void UIMergeItemBar::SetSelectItem(int mergeId)
{
    const auto& items = *MergeDataManager::Instance();
    if (!items.IsAvailableItem(mergeId))
        return;
    SetSelectPos(Position::UnAvailablePos, false);
    MergeLogic::Instance()->ShowSelectFrame(Position::UnAvailablePos);
    itemId = mergeId;

    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const FrontStr front = GetFrontStr(group, level);
    SetMidText(front.text,
        LocalizationManager::GetLocalizationStr(
            front.isMax ? "UIMergeItemBar_ItemTipMax" : "UIMergeItemBar_ItemTip"),
        true);
    AppExtensions::SetSprite(frontImage, items.GetItemIcon(mergeId));
    addItemTag->SetActive(false);
    SetButton(BtnType::Empty);
    curMidBoardType = MidBoardType::None; // an empty cell looks otherwise
}
