#include "economy/InfiniteRewardSettingData.h"

#include "engine/core/JsonRecords.h"

void InfiniteRewardSettingData::Load()
{
    Instance = RuntimeLoad<InfiniteRewardSettingData>();
}
