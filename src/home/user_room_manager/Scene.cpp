// The room on the screen.

#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "framework/GameAudioManager.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"

namespace {
constexpr float AudioFade = 0.5f;
constexpr float NextPieceDelay = 0.35f;

const FurnitureData::Item* ChosenStyle(int roomIndex, const FurnitureData& furniture)
{
    const auto* built = UserRoomManager::Instance()->GetFurniture(roomIndex, furniture.id);
    return built ? furniture.GetStyle(built->currentObjId) : nullptr;
}

// Runs the action when it is called for the last time.
Action AfterAll(std::size_t count, Action action)
{
    return [left = std::make_shared<std::size_t>(count), action] {
        if (--*left == 0)
            action();
    };
}
}

void UserRoomManager::EnterAvaliableRoom(int roomIndex, bool refreshRoom)
{
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (refreshRoom && room) {
        LocalUser::SetMapMusic(room->music);
        ShowRoom(roomIndex, *room);
    }
    GlobalVars::cameraMap->GetNode().SetActive(true);
    HudManager::Show();
    GameAudioManager::UnPause(AudioFade);
}

void UserRoomManager::ShowRoom(int roomIndex, const RoomData& room)
{
    Stage().ShowRoom(room);
    for (const FurnitureData& furniture : room.furnitures) {
        if (const auto* style = ChosenStyle(roomIndex, furniture))
            RefreshFurniture(furniture, style->view);
        else if (furniture.baseObj)
            RefreshFurniture(furniture, furniture.baseView, { .refreshBase = true });
    }
}

// The rooms' part of the scene is there before the first room is shown.
RoomStage& UserRoomManager::Stage()
{
    if (!stage)
        stage.emplace(GlobalVars::sceneRoot->FindPath("Room"));
    return *stage;
}

void UserRoomManager::ClearFurnitures()
{
    if (stage)
        stage->Clear();
}

void UserRoomManager::RefreshFurniture(
    const FurnitureData& furniture, const ViewData& view, FurnitureChange change)
{
    Stage().ShowFurniture(furniture, view, std::move(change));
}

void UserRoomManager::HideAllFurniture(int roomIndex)
{
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (!room)
        return;
    for (const FurnitureData& furniture : room->furnitures) {
        if (furniture.baseObj)
            RefreshFurniture(furniture, furniture.baseView, { .refreshBase = true });
        else
            Stage().HideFurniture(furniture.id);
    }
}

void UserRoomManager::PlayNewCompleteEffect(int roomIndex, Action onFinish)
{
    const Action celebrate = [this, onFinish] { Stage().PlayFurnitureCompleteEffect(onFinish); };
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (!room || room->furnitures.empty())
        return celebrate();
    const Action onComplete = AfterAll(room->furnitures.size(), celebrate);
    float delay = 0;
    for (const FurnitureData& furniture : room->furnitures) {
        if (const auto* style = ChosenStyle(roomIndex, furniture))
            RefreshFurniture(
                furniture, style->view, { .withAgile = true, .delay = delay, .onComplete = onComplete });
        else
            onComplete();
        delay += NextPieceDelay;
    }
}
