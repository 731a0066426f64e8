// What is selected, and which of the bar's boards tells about it.

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_view/UIMergeTask.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

using ItemType = UserMergeData::MergeItemType;

void UIMergeItemBar::SetSelectPos(Position cell, bool hideBoard)
{
    const bool showedOther = std::exchange(itemId, -1) >= 0;
    UIItemBar::SetSelectPos(cell, hideBoard);
    if (showedOther)
        CurrentUI().Get<UIMergeTask>().RefreshAllUsingTaskItem();
}

void UIMergeItemBar::ForgetDrawn()
{
    UIItemBar::ForgetDrawn();
    curBag = -1;
    curMidBoardType = MidBoardType::None;
}

void UIMergeItemBar::SelectCell()
{
    const MergeLogic& board = *MergeLogic::Instance();
    // Another item in the same cell is drawn in full, too, and so is the bag in place of the board.
    const auto itemBefore = std::exchange(item, board.GetMergeItem(selectPos));
    const bool wasBagDrawn = std::exchange(isBagDrawn, board.IsBagOpen());
    if (itemBefore != item || wasBagDrawn != isBagDrawn)
        ForgetDrawn();
    if (item && item->GetMergeItemType() == ItemType::ContainerBag)
        return SetMidBoardType(MidBoardType::Basket);
    const bool isNextBagCell
        = !item && board.IsBagOpen() && selectPos.IsAvailable() && board.GetBagLockLevel(selectPos) == 1;
    if (!item && !isNextBagCell)
        return SetMidBoardType(selectPos == BoosterUsePos ? MidBoardType::Booster : MidBoardType::Empty);
    SetMidBoardType(MidBoardType::Normal);
    if (item)
        SetNormalBoardType(GetNormalBoardType());
    else if (std::exchange(curNormalBoardType, NormalBoardType::BagUnlock) != NormalBoardType::BagUnlock)
        DrawBagUnlock();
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
    } else
        DrawEmpty();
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
