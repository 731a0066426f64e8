// What the main board's own buttons do.

#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMagicHatInfo.h"
#include "board_panels/UIMergeItemBar.h"
#include "common_ui/UISecondConfirmation.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/LocalizationManager.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "ui/StateUI.h"

void UIMergeItemBar::RemoveSelectItem()
{
    const auto& items = *MergeDataManager::Instance();
    const bool isPrecious = GameUtils::IsBaseContainer(item->groupId)
        || items.GetItemSellValue(item->Id()) > MergeBaseSettingData::Instance->secondConfirmValue;
    if (isPrecious)
        CurrentUI().Get<UISecondConfirmation>().PopConfirm(
            items.GetItemIcon(item->Id()), [this, self = shared_from_this()] { RemoveItem(); });
    else
        RemoveItem();
}

// Until something else is selected, it can be had back.
void UIMergeItemBar::RemoveItem()
{
    MergeLogic::Instance()->RemoveSelectItem();
    SetTimeType(TimeType::Hide);
    SetMidText({}, LocalizationManager::GetLocalizationStr("UIMergeItemBar_Undo"), true);
    SetButton(BtnType::Undo);
}

void UIMergeItemBar::GetRemovedItemBack()
{
    MergeLogic::Instance()->GetRemovedItemBack();
}

void UIMergeItemBar::OnClickBreakBubble()
{
    MergeLogic::Instance()->BreakBubble(selectPos);
    Reselect();
}

void UIMergeItemBar::UnlockBag()
{
    // What is still owed has changed.
    const auto pay = [this] {
        MergeLogic::Instance()->UnlockBag();
        DrawAnew();
    };
    if (curBtnType == BtnType::UnlockBagAds)
        ShowAd("UnlockBag", pay);
    else
        pay();
}

void UIMergeItemBar::OnUseInfiniteHeart()
{
    MergeLogic::Instance()->ProcessInfiniteHeart(selectPos);
    Reselect();
}

void UIMergeItemBar::OnClickInfoBig()
{
    if (item->groupId == ItemGroup::MagicHat)
        CurrentUI().Pop<UIMagicHatInfo>();
    else
        UIItemBar::OnClickInfoBig();
}

int UIMergeItemBar::GetInfoItem() const
{
    if (item || itemId >= 0 || curNormalBoardType != NormalBoardType::BagUnlock)
        return item ? UIItemBar::GetInfoItem() : itemId;
    const auto& lock = *MergeDataManager::Instance()->GetBagLockItem(selectPos);
    return lock.unlockType == MergeBagConfig::UnlockType::ByItem ? lock.mergeId : -1;
}
