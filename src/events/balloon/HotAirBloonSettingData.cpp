#include "events/balloon/HotAirBloonSettingData.h"

#include "engine/core/JsonRecords.h"

void HotAirBloonSettingData::Load()
{
    Instance = RuntimeLoad<HotAirBloonSettingData>();
}
