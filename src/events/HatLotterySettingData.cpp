#include "events/HatLotterySettingData.h"

#include "engine/core/JsonRecords.h"

void HatLotterySettingData::Load()
{
    Instance = RuntimeLoad<HatLotterySettingData>();
}
