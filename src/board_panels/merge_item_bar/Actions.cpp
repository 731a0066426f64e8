// What the bar's buttons do with the selected item: one call of the board's rules, then another look at the
// cell.

#include "board/GameUtils.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board_panels/UIMagicHatInfo.h"
#include "board_panels/UIMergeItemBar.h"
#include "board_panels/UIMergeItemInfo.h"
#include "common_ui/UISecondConfirmation.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "tutorial/UITutorial.h"
#include "ui/StateUI.h"

namespace {
constexpr int MagicHatGroup = 53;
}

void UIMergeItemBar::OpenItemInfo()
{
    int id = itemId;
    if (item)
        id = item->IsRunningBubble() ? item->rewardFromId : item->Id();
    else if (curNormalBoardType == NormalBoardType::BagUnlock) {
        const auto& lock = *MergeDataManager::Instance()->GetBagLockItem(selectPos);
        id = lock.unlockType == MergeBagConfig::UnlockType::ByItem ? lock.mergeId : -1;
    }
    if (id < 0)
        return;
    const auto [group, level] = MergeDataManager::ParseMergeId(id);
    CurrentUI().Get<UIMergeItemInfo>().SetItem(group, level, true, true);
    CurrentUI().Pop<UIMergeItemInfo>();
}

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

void UIMergeItemBar::UnlockGift()
{
    if (MergeLogic::Instance()->StartUnlockGift())
        Reselect();
}

void UIMergeItemBar::OpenGiftNow()
{
    MergeLogic::Instance()->OpenGiftNow(price);
    Reselect();
}

void UIMergeItemBar::SkipCd()
{
    MergeLogic::Instance()->SkipCd(price);
    Reselect();
}

void UIMergeItemBar::OnClickCell()
{
    MergeLogic::Instance()->KeepBubbleData(item->rewardFromId);
    MergeLogic::Instance()->BuyBubble(price);
    Reselect();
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

void UIMergeItemBar::OnClickWatchAd()
{
    const int minutes = MergeBaseSettingData::Instance->AdsReduceCD;
    MergeLogic& board = *MergeLogic::Instance();
    if (curBtnType == BtnType::OpenNowAndWatchAd)
        ShowAd("OpenGift", [&board, minutes] { board.ReduceGiftTime(minutes); });
    else if (curBtnType == BtnType::SkipCdAndWatchAd)
        ShowAd("SkipCD", [&board, minutes] { board.ReduceCd(minutes); });
    else if (curBtnType == BtnType::CellAndWatchAD) {
        board.KeepBubbleData(item->rewardFromId);
        ShowAd("OpenBubble", [&board] { board.BuyBubble(0); });
    }
}

// The reward comes when the advert has been watched to its end.
void UIMergeItemBar::ShowAd(const char* logicPoint, Action onWatched)
{
    TAAnalytics::TraceAdsClick(logicPoint);
    QuillvanePlugin::Ads.ShowAds(logicPoint, [this, self = shared_from_this(), onWatched] {
        if (!MergeLogic::Instance())
            return;
        onWatched();
        if (Transform())
            DrawAnew();
    });
}

void UIMergeItemBar::OnCollectReward()
{
    MergeLogic::Instance()->CollectItem(selectPos);
    Reselect();
}

void UIMergeItemBar::OnUseInfiniteHeart()
{
    MergeLogic::Instance()->ProcessInfiniteHeart(selectPos);
    Reselect();
}

void UIMergeItemBar::OnClickInfoBig()
{
    if (item->groupId == MagicHatGroup) {
        CurrentUI().Pop<UIMagicHatInfo>();
        return;
    }
    CurrentUI().Get<UITutorial>().SetItem(item->Id());
    CurrentUI().Pop<UITutorial>();
}
