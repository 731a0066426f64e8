/*
 * Gathers numbers by key and writes the whole record to Preferences after each change, so Load can
 * pick them up again. The owner asks IsNeedToCommit, reports the numbers itself and then calls
 * Commit, which clears them.
 */
#include "sdk/TAAccumulate.h"

#include "engine/core/CappedSum.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"
#include "sdk/ThinkingAnalyticsSettingData.h"
#include "shell/GlobalVars.h"

TAAccumulate TAAccumulate::Load(const std::string& name)
{
    TAAccumulate loaded;
    const std::string text = Preferences::GetString("TA" + name);
    if (std::string error; !text.empty() && !ParseRecord(text, loaded, &error))
        GameDebug::LogError(text, error);
    // The name is not among the JSON fields, so it is set after parsing; Save builds its key from
    // it.
    loaded.name = name;
    return loaded;
}

void TAAccumulate::AddCount(const std::string& key, int count)
{
    SetCount(key, CappedSum(commitData[key], count));
}

void TAAccumulate::SetCount(const std::string& key, int count)
{
    commitData[key] = count;
    // Zero means that no window has begun; the first change begins it.
    if (lastCommitTime == 0)
        lastCommitTime = GlobalVars::TimeNow();
    Save();
}

bool TAAccumulate::IsNeedToCommit() const
{
    const ThinkingAnalyticsSettingData& setting = *ThinkingAnalyticsSettingData::Instance;
    // With changeDurationTimes at 3, commitTimes 0 to 3 use newUserDuration and 4 is the first to
    // use oldUserDuration.
    const int window
        = commitTimes > setting.changeDurationTimes ? setting.oldUserDuration : setting.newUserDuration;
    return GlobalVars::TimeNow() > lastCommitTime + window * TicksPerSecond;
}

void TAAccumulate::Commit()
{
    ++commitTimes;
    lastCommitTime = GlobalVars::TimeNow();
    commitData.Clear();
    Save();
}

void TAAccumulate::Save() const
{
    Preferences::SetString("TA" + name, RecordText(*this));
}
