#include "events/week_challenge/WeekChallengeSettingData.h"

#include "engine/core/JsonRecords.h"

#include <algorithm>

void WeekChallengeSettingData::Load()
{
    Instance = RuntimeLoad<WeekChallengeSettingData>();
}

const WeekChallengeSettingData::DayChallenge& WeekChallengeSettingData::GetDayConfig(int dayOfWeek) const
{
    static const DayChallenge none;
    const auto found = std::ranges::find(dayConfig, dayOfWeek, &DayChallenge::dayOfWeek);
    return found == dayConfig.end() ? none : *found;
}
