#include "events/WeekChallengeSettingData.h"

#include "engine/core/JsonRecords.h"

void WeekChallengeSettingData::Load()
{
    Instance = RuntimeLoad<WeekChallengeSettingData>();
}
