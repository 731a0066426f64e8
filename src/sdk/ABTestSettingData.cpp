#include "sdk/ABTestSettingData.h"

#include "engine/core/JsonRecords.h"

void ABTestSettingData::Load()
{
    Instance = RuntimeLoad<ABTestSettingData>();
}
