// Whether a place may show an advert now.

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "framework/CountDownManager.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr std::string_view Tag = "AdsPlaySetting";
constexpr int LittleMemory = 1024; // MB
constexpr int LittleMemoryWait = 600; // seconds between two adverts that come by themselves
constexpr int UsualInsertWait = 90; // seconds after the start and after a rewarded one
constexpr auto Local = CountDownManager::CountDownType::Local;

// A limit below 0 forbids the place altogether, 0 leaves it free, and one above 0 is used up once
// the count has reached it: with a limit of 3, a count of 2 still passes and a count of 3 does
// not.
bool IsUsedUp(std::string_view logicPoint, std::string_view period, int limit, int count)
{
    if (limit < 0)
        PluginDebug::Log(Tag, "{}没有{}播放次数", logicPoint, period);
    else if (limit > 0 && count >= limit)
        PluginDebug::Log(Tag, "{} {}只能播放:{}", logicPoint, period, limit);
    else
        return false;
    return true;
}
}

const AdCondition& AdLogicUnit::Condition() const
{
    return QuillvanePlugin::purchase.IsEarlyPurchaseUser() ? purchaseCondition : normalCondition;
}

// On devices with up to 1024 MB, adverts of type Insert wait 600 seconds whatever the rules say,
// even where these leave the pause out with a 0.
int AdLogicUnit::WatchCD() const
{
    return type == AdType::Insert && Device::MemoryMegabytes() <= LittleMemory ? LittleMemoryWait
                                                                               : Condition().watchCD;
}

ShowResult AdLogicUnit::Validate() const
{
    const AdCondition& rules = Condition();
    const auto& counts = AdsPlaySetting::Instance->GetAdPlayData(logicPoint);
    if (IsUsedUp(logicPoint, "每日", rules.perDayCount, counts.perDayPlayCount)
        || IsUsedUp(logicPoint, "每次打开", rules.perOpenCount, counts.perOpenPlayCount)
        || IsUsedUp(logicPoint, "每关", rules.perStageCount, counts.perStagePlayCount))
        return ShowResult::CountErr;

    CountDownManager& countDowns = *CountDownManager::Instance();
    // AdsAdapter::Complete starts this countdown under the same logic point. Where WatchCD() is 0,
    // one that still runs is ignored.
    if (WatchCD() > 0 && countDowns.HasCountDown(logicPoint, Local)) {
        PluginDebug::Log(
            Tag, "{} 播放CD剩余:{}", logicPoint, countDowns.GetCountDownStandardStr(logicPoint, Local));
        return ShowResult::CDErr;
    }
    if (!IsStageOpen())
        return ShowResult::LevelErr;
    // Asking here uses up no occasion; a refused ShowAds does, through SpaceReduce. With a
    // showSpace of 2, two calls are refused for this reason and the third gets past it.
    if (rules.showSpace > 0 && counts.space > 0) {
        PluginDebug::Log(Tag, "{} 再调用{}次才生效", logicPoint, counts.space);
        return ShowResult::SpaceErr;
    }
    if (type != AdType::Insert)
        return IsLoaded() ? ShowResult::Success : ShowResult::AdsNotFill;

    // Those that come by themselves leave players in peace after the start and after a rewarded one.
    const AdsPlaySetting& all = *AdsPlaySetting::Instance;
    // Game seconds that are left of the shared pause. With 90 and a last advert at 100, 60 are
    // left at 130.
    const float wait = static_cast<float>(CloudFlag::GetInt("ADS_I_GCD", UsualInsertWait))
        - (Clock::GameTime() - all.lastShowAdTime);
    if (all.lastShowAdType == AdType::Video && wait > 0) {
        PluginDebug::Log(
            Tag, "因刚看过激励视频, {}单元需要等待插屏广告公共CD {}秒后才生效", logicPoint, wait);
        return ShowResult::CDErr;
    }
    // Native means that no advert has been recorded in this run, and the pause then counts from
    // RefreshPlayDatas. A missing advert is named before this wait, since ShowAds answers
    // AdsNotFill by loading one, which can then arrive during the pause.
    const bool isAfterStart = all.lastShowAdType == AdType::Native && wait >= 0;
    if (isAfterStart)
        PluginDebug::Log(Tag, "首次打开应用有插屏公共CD， {}秒后{}才生效", wait, logicPoint);
    if (!IsLoaded())
        return ShowResult::AdsNotFill;
    return isAfterStart ? ShowResult::CDErr : ShowResult::Success;
}

const std::string& AdLogicUnit::GetAdUnitId() const
{
    const AdsPlaySetting& all = *AdsPlaySetting::Instance;
    return type == AdType::Insert ? all.adInsertId : all.adVideoId;
}

bool AdLogicUnit::IsLoaded() const
{
    const AdsAdapter& ads = QuillvanePlugin::Ads;
    return type == AdType::Insert ? ads.IsInsertLoaded(GetAdUnitId()) : ads.IsVedioLoaded(GetAdUnitId());
}

// The first level belongs to the range and the last does not: 5 and 10 open levels 5 to 9. A bound
// below 1 is no bound.
bool AdLogicUnit::IsStageOpen() const
{
    const auto [start, end] = std::pair(Condition().stageStart, Condition().stageEnd);
    if (start < 1 && end < 1)
        return true;
    const int level = QuillvanePlugin::GetLevel();
    if (start >= 1 && end >= 1)
        PluginDebug::Log(Tag, "{} 只在{}~{}关/级才生效!当前{}关/级", logicPoint, start, end, level);
    else
        PluginDebug::Log(Tag, "{} 通过第{}关/级才生效!当前{}关/级", logicPoint, start, level);
    return (start < 1 || level >= start) && (end < 1 || level < end);
}
