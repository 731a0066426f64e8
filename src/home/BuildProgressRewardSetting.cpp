#include "home/BuildProgressRewardSetting.h"

#include "engine/core/JsonRecords.h"

void BuildProgressRewardSetting::Load()
{
    Instance = RuntimeLoad<BuildProgressRewardSetting>();
}
