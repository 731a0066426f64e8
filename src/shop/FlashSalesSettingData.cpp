#include "shop/FlashSalesSettingData.h"

#include "engine/core/JsonRecords.h"

void FlashSalesSettingData::Load()
{
    Instance = RuntimeLoad<FlashSalesSettingData>();
}
