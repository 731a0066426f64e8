#include "economy/MergeBaseSettingData.h"

#include "engine/core/JsonRecords.h"

void MergeBaseSettingData::Load()
{
    Instance = RuntimeLoad<MergeBaseSettingData>();
}

// Lists have a row for each room. A remote setting must not make them endless.
void MergeBaseSettingData::OnRuntimeLoadComplete()
{
    constexpr int MostRooms = 1000;
    maxRoomCount = std::min(maxRoomCount, MostRooms);
}
