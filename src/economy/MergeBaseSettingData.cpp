#include "economy/MergeBaseSettingData.h"

#include "engine/core/JsonRecords.h"

void MergeBaseSettingData::Load()
{
    Instance = RuntimeLoad<MergeBaseSettingData>();
}
