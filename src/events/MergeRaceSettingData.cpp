#include "events/MergeRaceSettingData.h"

#include "engine/core/JsonRecords.h"

void MergeRaceSettingData::Load()
{
    Instance = RuntimeLoad<MergeRaceSettingData>();
}
