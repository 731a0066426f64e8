#include "event_boards/TimeMergeSettingData.h"

#include "engine/core/JsonRecords.h"

void TimeMergeSettingData::Load()
{
    Instance = RuntimeLoad<TimeMergeSettingData>();
}
