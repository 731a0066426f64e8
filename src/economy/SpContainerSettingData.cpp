#include "economy/SpContainerSettingData.h"

#include "engine/core/JsonRecords.h"

void SpContainerSettingData::Load()
{
    Instance = RuntimeLoad<SpContainerSettingData>();
}
