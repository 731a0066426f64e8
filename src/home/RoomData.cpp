#include "home/RoomData.h"

#include "economy/MergeBaseSettingData.h"
#include "framework/GameDebug.h"
#include "home/RoomProjectSettingData.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <cmath>

namespace {
template <class List> auto FindById(const List& list, int id) -> decltype(list.data())
{
    const auto found = std::ranges::find(list, id, &std::remove_cvref_t<decltype(list[0])>::id);
    return found == list.end() ? nullptr : &*found;
}

// By the ids of its pieces, from 1.
const std::vector<int>& FirstRoomPrices()
{
    const auto* variant = RoomProjectSettingData::Instance->GetRoomTestItem();
    return variant ? variant->ftueStarConfig : MergeBaseSettingData::Instance->ftueRoomGoldConfig;
}
}

const FurnitureData::Item* FurnitureData::GetStyle(int styleId) const
{
    return FindById(iconDatas, styleId);
}

int FurnitureData::GetStar(int roomLevel, float roomTime) const
{
    const auto place = static_cast<std::size_t>(id - 1);
    if (LocalUser::Current().availableRoomIndex == 0 && place < FirstRoomPrices().size())
        return FirstRoomPrices()[place];
    if (roomLevel < 1 || roomLevel > static_cast<int>(goldLevel.size())) {
        GameDebug::LogError("RoomData", "Error Furniture config ------{}",
            iconDatas.empty() ? "" : iconDatas[0].view.resName);
        return 0;
    }
    const int stars = goldLevel[static_cast<std::size_t>(roomLevel - 1)];
    return static_cast<int>(std::ceil(static_cast<float>(stars) * roomTime));
}

const FurnitureData* RoomData::GetFurniture(int furnitureId) const
{
    return FindById(furnitures, furnitureId);
}
