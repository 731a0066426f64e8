/*
 * Finds the rules of a place and keeps count of the adverts seen there. GetUnit prefers rules from
 * a remote flag to the packaged ones, and the validation of a unit compares them with the counts
 * from GetAdPlayData. Record raises the counts after an advert and SpaceReduce lets an occasion
 * pass; both store them in the preferences. RefreshPlayDatas must run at the start, as it reads
 * the stored counts and begins the shared pause.
 */
#include "sdk/ads/AdsPlaySetting.h"

#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Strings.h"
#include "engine/files/Preferences.h"
#include "framework/tools/JsonTemplate.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"

namespace {
constexpr std::string_view Tag = "AdsPlaySetting";
constexpr std::string_view CountsKey = "LocalAdsPlayDatas";

// Empties a count at all places. True when one was not empty.
bool Clear(std::vector<AdsPlaySetting::AdPlayData>& places, int AdsPlaySetting::AdPlayData::*count)
{
    bool hasChanged = false;
    for (auto& place : places)
        hasChanged |= std::exchange(place.*count, 0) > 0;
    return hasChanged;
}
}

void AdsPlaySetting::Load()
{
    Instance = RuntimeLoad<AdsPlaySetting>();
}

// --- Places ---

const AdLogicUnit* AdsPlaySetting::GetUnit(std::string_view logicPoint)
{
    if (const AdLogicUnit* remote = GetRemoteUnit(logicPoint))
        return remote;
    const auto found = std::ranges::find(logicUnits, logicPoint, &AdLogicUnit::logicPoint);
    return found == logicUnits.end() ? nullptr : &*found;
}

// The first text that is seen in a run holds for all of it.
const AdLogicUnit* AdsPlaySetting::GetRemoteUnit(std::string_view logicPoint)
{
    const std::string text = CloudFlag::GetString(logicPoint);
    if (Strings::IsBlank(text))
        return nullptr;
    auto found = remoteUnits.find(logicPoint);
    if (found == remoteUnits.end()) {
        // The entry is made before the text is parsed. If that fails, it stays empty, so the error
        // is logged once and GetUnit falls back on the packaged rules. Map entries keep their
        // address, so pointers handed out stay good as others are added.
        found = remoteUnits.emplace(logicPoint, std::nullopt).first;
        AdLogicUnit unit;
        if (ParseRecord(text, unit) && (unit.type == AdType::Insert || unit.type == AdType::Video)) {
            // The flag's name overrides whatever the text says, because counts and countdowns are
            // looked up by this logic point.
            unit.logicPoint = logicPoint;
            found->second = std::move(unit);
        } else
            PluginDebug::LogError(Tag, "The remote rules of {} cannot be read: {}", logicPoint, text);
    }
    return found->second ? &*found->second : nullptr;
}

// --- What was seen ---

AdsPlaySetting::AdPlayData& AdsPlaySetting::GetAdPlayData(std::string_view logicPoint)
{
    const auto found = std::ranges::find(playDatas, logicPoint, &AdPlayData::logicPoint);
    // An unknown place gets an entry with zero counts. That can move the whole vector, so a
    // reference from an earlier call must not be kept across this one.
    return found == playDatas.end() ? playDatas.emplace_back(std::string(logicPoint)) : *found;
}

void AdsPlaySetting::Record(std::string_view logicPoint)
{
    const AdLogicUnit* unit = GetUnit(logicPoint);
    if (!unit)
        return;
    lastShowAdType = unit->type;
    lastShowAdTime = Clock::GameTime();
    PluginDebug::Log(Tag, "record time = {}", lastShowAdTime);

    const AdCondition& rules = unit->Condition();
    AdPlayData& counts = GetAdPlayData(logicPoint);
    // Only limits above 0 are counted, so a place whose rules gain a limit later starts that count
    // from 0.
    counts.perDayPlayCount += rules.perDayCount > 0 ? 1 : 0;
    counts.perOpenPlayCount += rules.perOpenCount > 0 ? 1 : 0;
    counts.perStagePlayCount += rules.perStageCount > 0 ? 1 : 0;
    if (rules.showSpace > 0)
        counts.space = rules.showSpace;
    SavePlayData();
}

void AdsPlaySetting::SpaceReduce(std::string_view logicPoint)
{
    AdPlayData& counts = GetAdPlayData(logicPoint);
    counts.space = std::max(counts.space - 1, 0);
    SavePlayData();
}

void AdsPlaySetting::RefreshPlayDatas()
{
    JsonTemplate<AdPlayData> stored;
    const std::string text = Preferences::GetString(CountsKey);
    if (!text.empty() && !ParseRecord(text, stored))
        PluginDebug::LogError(Tag, "The counts of adverts cannot be read: {}", text);
    playDatas = std::move(stored.values);
    RefreshPerOpen();
    if (QuillvanePlugin::LoginSpace != 0 && Clear(playDatas, &AdPlayData::perDayPlayCount))
        SavePlayData();
    // With no advert recorded yet, this is where the pause after the start begins.
    lastShowAdTime = Clock::GameTime();
}

void AdsPlaySetting::RefreshPerOpen()
{
    // Two statements, because joining the calls with || would leave the second count uncleared
    // whenever the first had changed.
    const bool hadCounts = Clear(playDatas, &AdPlayData::perOpenPlayCount);
    const bool hadSpace = Clear(playDatas, &AdPlayData::space);
    if (hadCounts || hadSpace)
        SavePlayData();
}

void AdsPlaySetting::RefreshPerStage()
{
    Clear(playDatas, &AdPlayData::perStagePlayCount);
}

void AdsPlaySetting::SavePlayData() const
{
    Preferences::SetString(CountsKey, RecordText(JsonTemplate<AdPlayData> { playDatas }));
}
