#include "economy/MergeItemSortSettingData.h"

#include "engine/core/JsonRecords.h"

void MergeItemSortSettingData::Load()
{
    Instance = RuntimeLoad<MergeItemSortSettingData>();
}
