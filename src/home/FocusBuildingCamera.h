#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"

struct FurnitureData;

// Moves the home's camera to what is being built, and back. It never shows anything outside the room.
class FocusBuildingCamera {
public:
    FocusBuildingCamera() = delete;

    static inline bool HasInit = false;

    static void Init();
    static void RefreshFocusData(); // another room: all of it is seen

    // Both call back in any case, also when there is nowhere to go.
    static void FocusFurniture(const FurnitureData& furniture, float delay, Action onFinish);
    static void FocusRoomCenter(Action onFinish);

private:
    static void OnScreenChange();
    static void Place(float newZoom);
    static void Move(float newZoom, float delay, float seconds, const Curve& curve, Action onFinish);
    static Vec2 PointToLookAt(float cameraSize);

    static inline float defaultCameraSize = 0;
    static inline Vec3 defaultCameraPosition;
    static inline Vec3 focus; // what it looks at, in the room
    static inline float zoom = 0; // from 0, the whole room, to 1
    static inline bool isFocusing = false;
    static inline Tween move;
    static inline Action onMoved;
};
