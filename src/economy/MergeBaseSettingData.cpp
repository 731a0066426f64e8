#include "economy/MergeBaseSettingData.h"

#include "engine/core/JsonRecords.h"

namespace {
int ByLevel(const std::vector<int>& values, int level, int ofOthers)
{
    return level >= 0 && level < static_cast<int>(values.size()) ? values[level] : ofOthers;
}
}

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

int MergeBaseSettingData::RefillCharges(int level) const
{
    return ByLevel(refillItemConfig, level, 0);
}

int MergeBaseSettingData::HighestCopy(int level) const
{
    return ByLevel(copyCamConfig, level, -1);
}
