#include "shop/gifts/WeeklyGiftSettingData.h"

#include "engine/core/JsonRecords.h"

void WeeklyGiftSettingData::Load()
{
    Instance = RuntimeLoad<WeeklyGiftSettingData>();
}
