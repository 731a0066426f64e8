/*
 * Takes the furniture's id from the room test variant if there is one, else from two fixed
 * numbers.
 */
#include "tutorial/FtueFurniture.h"

#include "home/RoomProjectSettingData.h"

int GetFtueFurniture(bool isFirst)
{
    constexpr int First = 7, Second = 19;
    if (const auto* variant = RoomProjectSettingData::Instance->GetRoomTestItem())
        return isFirst ? variant->firstFtueFurnitureId : variant->secondFtueFurnitureId;
    return isFirst ? First : Second;
}
