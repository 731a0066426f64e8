#include "home/FocusBuildingCamera.h"

#include "engine/draw/Camera.h"
#include "framework/Adaptation.h"
#include "framework/ScreenAdaption.h"
#include "home/AdaptationRoom.h"
#include "home/CameraFocusCurve.h"
#include "home/RoomData.h"
#include "shell/GlobalVars.h"

#include <algorithm>
#include <utility>

namespace {
constexpr float FocusZoom = 0.8f; // of the whole room's height

Node* RoomNode()
{
    return GlobalVars::sceneRoot->FindPath("Room");
}

// In the middle when there is more room than it may take.
float Clamp(float value, float limit)
{
    return limit > 0 ? std::clamp(value, -limit, limit) : 0;
}

// Where its button stands is in the middle of what one sees of it; walls and floors lie anywhere.
Vec3 PlaceOf(const FurnitureData& furniture)
{
    if (furniture.buildPos != Vec3 {})
        return furniture.buildPos;
    const Vec3 place = furniture.iconDatas.empty() ? Vec3 {} : furniture.iconDatas[0].view.pos;
    return place == Vec3 {} ? furniture.baseView.pos : place;
}
}

void FocusBuildingCamera::Init()
{
    if (std::exchange(HasInit, true))
        return;
    defaultCameraPosition = GlobalVars::cameraMap->GetNode().Position();
    onMoved = nullptr; // of a game that ran before in this program
    // After all that is on the screen, also in such a second game.
    ScreenAdaption::Instance().RemoveListener(OnScreenChange);
    ScreenAdaption::Instance().AddListener(OnScreenChange);
}

void FocusBuildingCamera::RefreshFocusData()
{
    move.Kill();
    zoom = 0;
    isFocusing = false;
    OnScreenChange();
    std::exchange(onMoved, nullptr)();
}

void FocusBuildingCamera::OnScreenChange()
{
    Camera* camera = GlobalVars::cameraMap;
    if (!camera)
        return;
    if (const auto adaptation = camera->GetNode().Get<AdaptationCamera>())
        adaptation->OnEnable(); // gives it the size for the whole room
    defaultCameraSize = camera->Size();
    Place(zoom);
}

void FocusBuildingCamera::FocusFurniture(const FurnitureData& furniture, float delay, Action onFinish)
{
    const auto curve = GlobalVars::cameraMap->GetNode().Get<CameraFocusCurve>();
    if (!curve || std::exchange(isFocusing, true))
        return onFinish();
    focus = PlaceOf(furniture);
    Move(1, delay, curve->focusDuration, curve->focusCurve, std::move(onFinish));
}

void FocusBuildingCamera::FocusRoomCenter(Action onFinish)
{
    const auto curve = GlobalVars::cameraMap->GetNode().Get<CameraFocusCurve>();
    if (!curve || !std::exchange(isFocusing, false))
        return onFinish();
    Move(0, 0, curve->backDuration, curve->backCurve, std::move(onFinish));
}

// Whoever waits for a move that has not ended hears of it now.
void FocusBuildingCamera::Move(float newZoom, float delay, float seconds, const Curve& curve, Action onFinish)
{
    move.Kill();
    const Action onMovedBefore = std::exchange(onMoved, std::move(onFinish));
    move = Tweens::Value(
        GlobalVars::cameraMap, [] { return zoom; }, Place, newZoom, seconds);
    move.Delay(delay).SetEase(curve).OnComplete([] { std::exchange(onMoved, nullptr)(); });
    onMovedBefore();
}

void FocusBuildingCamera::Place(float newZoom)
{
    zoom = newZoom;
    const float size = defaultCameraSize * (1 - (1 - FocusZoom) * zoom);
    GlobalVars::cameraMap->SetSize(size);
    GlobalVars::cameraMap->GetNode().SetPosition(defaultCameraPosition + Vec3 { PointToLookAt(size) * zoom });
}

Vec2 FocusBuildingCamera::PointToLookAt(float cameraSize)
{
    const Node* room = RoomNode();
    const auto area = room->Get<AdaptationRoom>();
    const Vec3 point = room->LocalToWorld(focus) - room->Position();
    const float halfWidth = cameraSize * ScreenAdaption::Instance().Aspect();
    return { Clamp(point.x, area->GetRoomWidth() / 2 - halfWidth),
        Clamp(point.y, area->GetRoomHeight() / 2 - cameraSize) };
}
