#include "home/RoomProjectSettingData.h"

#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"

namespace {
constexpr const char* VariantKey = "RoomABCDETest";
constexpr int VariantOfNewPlayers = 2;
}

void RoomProjectSettingData::Load()
{
    Instance = RuntimeLoad<RoomProjectSettingData>();
}

const RoomProjectSettingData::RoomTestItem* RoomProjectSettingData::GetRoomTestItem() const
{
    if (!DB::HasKey(VariantKey))
        DB::SetInt(VariantKey, VariantOfNewPlayers);
    if (roomTestItem.empty())
        return nullptr;
    const int variant = DB::GetInt(VariantKey);
    if (variant >= 0 && variant < static_cast<int>(roomTestItem.size()))
        return &roomTestItem[static_cast<std::size_t>(variant)];
    GameDebug::LogError("RoomTestItem", "超界，已返回第0个");
    return &roomTestItem[0];
}

bool RoomProjectSettingData::IsInPackageRoom(int roomId) const
{
    const RoomTestItem* variant = GetRoomTestItem();
    return Contains(roomIndexA, roomId) || (variant && Contains(variant->roomIndex, roomId));
}
