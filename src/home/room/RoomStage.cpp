#include "home/room/RoomStage.h"

#include "engine/scene/Node.h"

RoomStage::RoomStage(Node* newRoom)
    : room(newRoom)
{
}

void RoomStage::ShowRoom(const RoomData&) { }

void RoomStage::ShowFurniture(const FurnitureData&, const ViewData&, FurnitureChange change)
{
    if (change.withAgile)
        change.onComplete();
}

void RoomStage::HideFurniture(int) { }
void RoomStage::Clear() { }

void RoomStage::PlayFurnitureCompleteEffect(Action onFinish)
{
    onFinish();
}
