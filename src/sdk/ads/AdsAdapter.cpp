/*
 * Decides whether a place can offer an advert, shows it through the service that a derived class
 * supplies, and settles what follows. Callers track an offer with TrackLogicPoint and then call
 * ShowAds, which validates the place and hands the service two callbacks. When the advert counts
 * as watched, Complete starts the countdown, records the play and only then runs the reward. A
 * refusal can instead use up an occasion or start loading. Init must come before ShowAds, and
 * Update must keep running for the actions left with RunLater.
 */
#include "sdk/ads/AdsAdapter.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "framework/CountDownManager.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/local_user/UserKeys.h"

namespace {
constexpr std::string_view Tag = "AdsAdapter";

const char* Letter(const AdLogicUnit& unit)
{
    return unit.type == AdType::Insert ? "I" : "V";
}

// Two offers at once are one that is counted twice: the place tracks it where it only refreshes itself.
void TrackValidate(std::string_view logicPoint)
{
    constexpr double ShortestPause = 0.2;
    static std::string lastPoint;
    static double lastTime = 0;
    // Only the last place is remembered, so A, B, A within 0.2 seconds raises no error, while A, A
    // does.
    if (lastPoint == logicPoint && Clock::RealTime() - lastTime < ShortestPause)
        PluginDebug::LogError(Tag,
            "疑似打点异常,会造成统计结果不精确! QuillvanePlugin.Ads.TrackLogicPoint "
            "两次调用间隔小于0.2秒!检查上下文逻辑是否合理!");
    lastPoint = logicPoint;
    lastTime = Clock::RealTime();
}

// Once in a player's life.
void ReportCount(const std::string& event)
{
    QuillvanePlugin::Firebase.LogEvent(event);
    OutsideServices::Current().installAttribution->LogEvent(event, {});
}
}

void AdsAdapter::Init()
{
    hasRemoveAd = Preferences::GetInt(UserKeys::RemoveAD) > 0;
    hasInit = true;
    Log::Info("------------ADRemove = {}", hasRemoveAd ? "True" : "False");
}

// --- Offers ---

ShowResult AdsAdapter::GetResult(std::string_view logicPoint) const
{
    // Offers can be asked for before the settings are loaded; there is simply no advert yet.
    if (!AdsPlaySetting::Instance)
        return ShowResult::AdsNotFill;
    const AdLogicUnit* unit = AdsPlaySetting::Instance->GetUnit(logicPoint);
    return unit ? unit->Validate() : ShowResult::LogicPointNotFound;
}

bool AdsAdapter::IsActive(std::string_view logicPoint) const
{
    return GetResult(logicPoint) == ShowResult::Success;
}

bool AdsAdapter::IsActive(std::initializer_list<std::string_view> logicPoints) const
{
    return std::ranges::any_of(logicPoints, [this](std::string_view point) { return IsActive(point); });
}

bool AdsAdapter::TrackLogicPoint(std::string_view logicPoint)
{
    PluginDebug::Log(Tag, "LogicPoint打点:{}", logicPoint);
    if (!IsActive(logicPoint))
        return false;
    if (PluginDebug::IsOpen())
        TrackValidate(logicPoint);
    const AdLogicUnit& unit = *AdsPlaySetting::Instance->GetUnit(logicPoint);
    QuillvanePlugin::GA.LogEvent(fmt::format("ADS_{}_Show:{}", Letter(unit), logicPoint));
    QuillvanePlugin::Firebase.LogEvent(fmt::format("ADS_{}_Show_{}", Letter(unit), logicPoint));
    // emplace tells whether the place is new in the set, so the first offer gives false and later
    // ones true, until Complete removes the place. A place that is not active also gives false,
    // and is not remembered.
    return !trackedPoints.emplace(logicPoint).second;
}

bool AdsAdapter::TrackLogicPoint(std::initializer_list<std::string_view> logicPoints)
{
    bool wasTracked = false;
    // No early exit as with any_of: each place must be tracked, even after one has given true.
    for (const std::string_view point : logicPoints)
        wasTracked |= TrackLogicPoint(point);
    return wasTracked;
}

// --- Showing ---

bool AdsAdapter::ShowAds(Action onComplete, std::initializer_list<std::string_view> logicPoints)
{
    // Stops at the first place that shows an advert. Those before it were really tried, so a
    // refusal there can have used up an occasion or started loading. The reward is copied for each
    // try, as a later place may still need it.
    return std::ranges::any_of(
        logicPoints, [&](std::string_view point) { return ShowAds(point, onComplete); });
}

bool AdsAdapter::ShowAds(std::string_view logicPoint, Action onComplete)
{
    const AdLogicUnit* unit = hasInit ? AdsPlaySetting::Instance->GetUnit(logicPoint) : nullptr;
    if (!unit)
        return false;
    const ShowResult result = unit->Validate();
    if (result != ShowResult::Success) {
        OnRefused(*unit, result);
        return false;
    }
    // Stands after Validate, so players who have paid still use up occasions and still cause
    // loading. Rewarded adverts go on to be shown.
    if (unit->type == AdType::Insert && hasRemoveAd) {
        PluginDebug::Log(Tag, "付费用户不弹出插屏!");
        return false;
    }
    return Show(*unit, onComplete);
}

// Occasions count down here and not in Validate, so that merely asking IsActive, perhaps many
// times, does not bring the next advert closer.
void AdsAdapter::OnRefused(const AdLogicUnit& unit, ShowResult result)
{
    if (result == ShowResult::SpaceErr)
        AdsPlaySetting::Instance->SpaceReduce(unit.logicPoint);
    if (result != ShowResult::AdsNotFill)
        return;
    QuillvanePlugin::GA.LogEvent(fmt::format("ADS_{}_Show:NoFill:{}", Letter(unit), unit.logicPoint));
    LoadAds();
}

bool AdsAdapter::Show(const AdLogicUnit& unit, const Action& onComplete)
{
    PluginDebug::Log(Tag, "Try Show ADS:{}", unit.logicPoint);
    if (!trackedPoints.contains(unit.logicPoint))
        PluginDebug::LogError(Tag,
            "广告逻辑单元 {}在播放前缺少打点跟踪!请在合理的位置调用 "
            "<color=green>QuillvanePlugin.Ads.TrackLogicPoint</color>",
            unit.logicPoint);
    // Rewarded adverts are reported when they are asked for, those of type Insert when the service
    // calls `complete`.
    if (unit.type != AdType::Insert)
        ReportShow(unit);
    OnBeforeShowAds(unit.type, unit.logicPoint, GetLoadedMedia(unit.type));

    // The callbacks can run long after this method has returned, so they hold copies of the unit
    // and the reward, not the references.
    const auto complete = [this, unit, onComplete](double revenue, const std::string& media) {
        if (unit.type == AdType::Insert)
            ReportShow(unit);
        Complete(unit, revenue, media, onComplete);
    };
    const auto fail = [this, unit](const std::string& reason, const std::string& media) {
        OnFailedShowAds(unit.type, unit.logicPoint, reason, media);
    };
    return unit.type == AdType::Insert ? ShowInsert(unit.GetAdUnitId(), complete, fail)
                                       : ShowVideo(unit.GetAdUnitId(), complete, fail);
}

// For a rewarded advert at OpenGift this sends ADS_V:OpenGift to GA, and to Firebase both
// ADS_V_OpenGift and a plain ADS_V with the place as T.
void AdsAdapter::ReportShow(const AdLogicUnit& unit)
{
    const std::string name = fmt::format("ADS_{}", Letter(unit));
    QuillvanePlugin::GA.LogEvent(name + ":" + unit.logicPoint);
    QuillvanePlugin::Firebase.LogEvent(name + "_" + unit.logicPoint);
    QuillvanePlugin::Firebase.LogEvent(name, { { "T", unit.logicPoint } });
}

void AdsAdapter::Complete(
    const AdLogicUnit& unit, double revenue, const std::string& media, const Action& onComplete)
{
    trackedPoints.erase(unit.logicPoint); // after one that was broken off, the offer is still there
    // The countdown and the counts are set before the reward runs, so a reward that asks for this
    // place again already meets the new state.
    if (unit.WatchCD() > 0)
        CountDownManager::Instance()->StartCountDown(
            unit.logicPoint, unit.WatchCD(), CountDownManager::CountDownType::Local);
    AdsPlaySetting::Instance->Record(unit.logicPoint);
    if (unit.type != AdType::Insert)
        CountVideo(unit.logicPoint);
    Guarded("The reward of an advert", onComplete);
    OnCompleteShowAds(unit.type, unit.logicPoint, revenue, media);
    PluginDebug::Log(Tag, "End Show ADS:{}", unit.logicPoint);
}

// A place with GameWin in its name counts in both sums. The equality makes each report go out
// once: the tenth video sends ADS_V_COUNT_10, the eleventh only raises the stored count.
void AdsAdapter::CountVideo(std::string_view logicPoint)
{
    const auto count = [](const char* key, int reported) {
        const int seen = Preferences::GetInt(key) + 1;
        Preferences::SetInt(key, seen);
        if (seen == reported)
            ReportCount(fmt::format("{}_{}", key, reported));
    };
    if (logicPoint.find("GameWin") != logicPoint.npos)
        count("ADS_V_COUNT_GAMEWIN", 15);
    count("ADS_V_COUNT", 10);
}

// --- Players who have paid ---

void AdsAdapter::TagPurchase()
{
    // The exchange sets the flag in any case, but listeners hear of it only if neither the flag
    // nor the stored mark was set before. A second purchase therefore raises no event.
    if (std::exchange(hasRemoveAd, true) || Preferences::GetInt(UserKeys::RemoveAD) != 0)
        return;
    Preferences::SetInt(UserKeys::RemoveAD, 1);
    OnTagPurchase();
}

void AdsAdapter::UnTagPurchase()
{
    Preferences::SetInt(UserKeys::RemoveAD, 0);
    hasRemoveAd = false;
    OnUnTagPurchase();
}

// --- Time ---

void AdsAdapter::ExtendInsertAdPlayTime()
{
    AdsPlaySetting::Instance->lastShowAdTime = Clock::GameTime();
}

void AdsAdapter::RunLater(float seconds, Action action)
{
    timedActions.push_back({ Clock::GameTime() + seconds, std::move(action) });
}

void AdsAdapter::Update()
{
    // An action may call RunLater and so lengthen the list, which would break iterators; an index
    // stays good. Each action is moved out before it runs, so it runs once, and the empty one left
    // behind marks the entry for removal below.
    for (std::size_t i = 0; i < timedActions.size(); ++i)
        if (Clock::GameTime() >= timedActions[i].execTime)
            std::exchange(timedActions[i].action, nullptr)();
    std::erase_if(timedActions, [](const TimedAction& timed) { return !timed.action; });
}
