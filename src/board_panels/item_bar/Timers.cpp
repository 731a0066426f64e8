// The selected item's timer, and what it costs to skip it. Both are looked at once a second.

#include "board/PlayerPurse.h"
#include "board_panels/UIItemBar.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/text/Text.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"

namespace {
constexpr double RefreshSeconds = 1;
constexpr Ticks TicksPerMinute = 60 * TicksPerSecond;

std::string PriceText(int price)
{
    return price > 0 ? std::to_string(price) : LocalizationManager::GetLocalizationStr("UI_Btn_Free");
}
}

void UIItemBar::SetTimeType(TimeType type)
{
    if (type == curTimeType)
        return;
    curTimeType = type;
    price = -1;
    timeShow = item && type != TimeType::None && type != TimeType::Hide;
    timeTransform->SetActive(timeShow);
    timeTick = GetTimerEnd();
    if (timeShow)
        RefreshTime();
}

Ticks UIItemBar::GetTimerEnd() const
{
    if (!item)
        return 0;
    switch (curTimeType) {
    case TimeType::Gift:
        return item->giftCd;
    case TimeType::Bubble:
        return item->rewardCd;
    case TimeType::AutoContainer:
        return item->autoContainerCd;
    case TimeType::Container:
        return item->containerCdPart.empty() ? 0 : item->containerCdPart.front();
    default:
        return 0;
    }
}

void UIItemBar::RefreshTime()
{
    nextTimeRefresh = Clock::RealTime() + RefreshSeconds;
    // It may have ended or become shorter, or the item has gone with it.
    if (const Ticks end = GetTimerEnd(); end != timeTick || item != Board().GetMergeItem(selectPos)) {
        timeTick = end;
        Reselect();
        if (!timeShow)
            return;
    }
    const bool isProducer = curTimeType == TimeType::AutoContainer || curTimeType == TimeType::Container;
    if (isProducer && !CanSkip()) {
        if (price < 0) {
            price = 0;
            SetButton(BtnType::Empty);
        }
    } else if (const int newPrice = GetTimerPrice(); std::exchange(price, newPrice) != newPrice) {
        DrawPrice();
        Reselect();
    }
    ShowTimeLeft();
}

int UIItemBar::GetTimerPrice() const
{
    switch (curTimeType) {
    case TimeType::Gift:
        return GetGiftTimePrice();
    case TimeType::Bubble: {
        const auto [group, level] = MergeDataManager::ParseMergeId(item->rewardFromId);
        return GetBuyBubblePrice(group, level);
    }
    case TimeType::AutoContainer: {
        const auto* config
            = MergeDataManager::Instance()->GetContainerConfig(item->groupId, item->mergeLevel);
        return config->autoCdPrice / std::max(config->autoTimes, 1)
            * (config->autoTimes - item->autoContainerTimes);
    }
    default:
        return timeTick > 0 ? GetContainerTimePrice(timeTick) : 0;
    }
}

int UIItemBar::GetGiftTimePrice() const
{
    return PlayerPurse::TimePrice(item->giftCd);
}

int UIItemBar::GetContainerTimePrice(Ticks end) const
{
    return PlayerPurse::TimePrice(end);
}

void UIItemBar::DrawPrice()
{
    const auto& ads = QuillvanePlugin::Ads;
    const std::string text = PriceText(price);
    if (curTimeType == TimeType::Gift) {
        if (price > 0 && ads.IsActive("OpenGift"))
            OfferAd(BtnType::OpenNowAndWatchAd, "OpenGift", text, GetAdText());
        else
            SetButton(BtnType::OpenNow, text);
    } else if (curTimeType == TimeType::Bubble) {
        const int group = MergeDataManager::GetMergeGroupId(item->rewardFromId);
        if (IsBubbleForAds(group) && ads.IsActive("OpenBubble"))
            OfferAd(BtnType::CellAndWatchAD, "OpenBubble", text);
        else
            SetButton(BtnType::Cell, text);
    } else if (curTimeType == TimeType::Container && price > 0 && ads.IsActive(SkipCdPoint()))
        OfferAd(BtnType::SkipCdAndWatchAd, SkipCdPoint(), text, GetAdText());
    else if (CanSell())
        SetButton(BtnType::SellAndSkipCd, std::to_string(GetSellPrice()), text);
    else
        SetButton(BtnType::SkipCd, text);
    // No diamond stands before "Free".
    for (const ButtonId id : { ButtonId::OpenNow, ButtonId::SkipCd })
        if (const auto& priceText = controls[static_cast<std::size_t>(id)].text)
            priceText->GetNode().Parent()->FindPath("Icon")->SetActive(price > 0);
}

// A set of buttons with an advert counts as an occasion to show one when it appears.
void UIItemBar::OfferAd(
    BtnType type, const std::string& logicPoint, const std::string& btnContent, const std::string& adText)
{
    if (curBtnType != type)
        ReportAd(logicPoint);
    SetButton(type, btnContent, adText);
}

void UIItemBar::ReportAd(const std::string& logicPoint)
{
    QuillvanePlugin::Ads.TrackLogicPoint(logicPoint);
    TAAnalytics::TraceAdsShow(logicPoint);
}

// An advert takes some minutes off the wait, or all that is left.
std::string UIItemBar::GetAdText(std::string_view ifItEndsTheWait) const
{
    const int minutes = MergeBaseSettingData::Instance->AdsReduceCD;
    if (timeTick - Clock::UtcNow() <= minutes * TicksPerMinute)
        return LocalizationManager::GetLocalizationStr(ifItEndsTheWait);
    return FilledText("UIMergeItemBar_Skip30", minutes);
}

void UIItemBar::ShowTimeLeft()
{
    textTime->SetValue(TimeLeftText(timeTick));
}

// Whole days are left out.
std::string UIItemBar::TimeLeftText(Ticks end)
{
    const Ticks seconds = std::max<Ticks>(end - Clock::UtcNow(), 0) / TicksPerSecond;
    const auto hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
    if (hours > 0)
        return FilledText("{0}h{1}m{2}s", hours, minutes, seconds % 60);
    if (minutes > 0)
        return FilledText("{0}m{1}s", minutes, seconds % 60);
    return seconds % 60 > 0 ? FilledText("{0}s", seconds % 60) : "";
}
