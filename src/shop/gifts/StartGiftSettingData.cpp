#include "shop/gifts/StartGiftSettingData.h"

#include "engine/core/JsonRecords.h"

void StartGiftSettingData::Load()
{
    Instance = RuntimeLoad<StartGiftSettingData>();
}
