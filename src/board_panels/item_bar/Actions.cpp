// What the bar's buttons do with the selected item: one call of the board's rules, then another look at the
// cell.

#include "board_panels/UIItemBar.h"
#include "board_panels/UIMergeItemInfo.h"
#include "economy/MergeBaseSettingData.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "tutorial/UITutorial.h"
#include "ui/StateUI.h"

// For a bubble, that of what it holds.
int UIItemBar::GetInfoItem() const
{
    return !item ? -1 : item->IsRunningBubble() ? item->rewardFromId : item->Id();
}

void UIItemBar::OpenItemInfo()
{
    const int id = GetInfoItem();
    if (id < 0)
        return;
    const auto [group, level] = MergeDataManager::ParseMergeId(id);
    CurrentUI().Get<UIMergeItemInfo>().SetItem(group, level, true, true);
    CurrentUI().Pop<UIMergeItemInfo>();
}

void UIItemBar::OnClickInfoBig()
{
    CurrentUI().Get<UITutorial>().SetItem(item->Id());
    CurrentUI().Pop<UITutorial>();
}

void UIItemBar::UnlockGift()
{
    // Where the bubble stands, the board says why not.
    if (!Board().StartUnlockGift())
        return HideBlockTipBoard();
    quickOpening.Begin();
    Reselect();
}

void UIItemBar::OpenGiftNow()
{
    if (price > 0 && !quickOpening.TakesTap(PauseToRead))
        return;
    Board().OpenGiftNow(price);
    Reselect();
}

void UIItemBar::SkipCd()
{
    Board().SkipCd(price);
    Reselect();
}

void UIItemBar::OnClickCell()
{
    Board().KeepBubbleData(item->rewardFromId);
    Board().BuyBubble(price);
    Reselect();
}

void UIItemBar::OnClickWatchAd()
{
    if (!quickOpening.TakesTap(PauseToRead))
        return;
    const int minutes = MergeBaseSettingData::Instance->AdsReduceCD;
    if (curBtnType == BtnType::OpenNowAndWatchAd)
        ShowAd("OpenGift", [this, minutes] { Board().ReduceGiftTime(minutes); });
    else if (curBtnType == BtnType::SkipCdAndWatchAd)
        ShowAd(SkipCdPoint(), [this, minutes] { Board().ReduceCd(minutes); });
    else if (curBtnType == BtnType::CellAndWatchAD) {
        Board().KeepBubbleData(item->rewardFromId);
        ShowAd("OpenBubble", [this] { Board().BuyBubble(0); });
    }
}

// The reward comes when the advert has been watched to its end.
void UIItemBar::ShowAd(const std::string& logicPoint, Action onWatched)
{
    TAAnalytics::TraceAdsClick(logicPoint);
    QuillvanePlugin::Ads.ShowAds(logicPoint, [this, self = shared_from_this(), onWatched] {
        if (!FindBoard())
            return;
        onWatched();
        if (Transform())
            DrawAnew();
    });
}

void UIItemBar::OnCollectReward()
{
    Board().CollectItem(selectPos);
    Reselect();
}
