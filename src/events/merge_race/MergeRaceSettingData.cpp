#include "events/merge_race/MergeRaceSettingData.h"

#include "engine/core/JsonRecords.h"

void MergeRaceSettingData::Load()
{
    Instance = RuntimeLoad<MergeRaceSettingData>();
}
