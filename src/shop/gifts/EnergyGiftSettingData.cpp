#include "shop/gifts/EnergyGiftSettingData.h"

#include "engine/core/JsonRecords.h"

void EnergyGiftSettingData::Load()
{
    Instance = RuntimeLoad<EnergyGiftSettingData>();
}
