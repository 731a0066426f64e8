#include "events/SubGameSettingData.h"

#include "engine/core/JsonRecords.h"

void SubGameSettingData::Load()
{
    Instance = RuntimeLoad<SubGameSettingData>();
}
