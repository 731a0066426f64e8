#pragma once

#include "engine/core/Action.h"

// A finished room once more, by itself: its furniture grows in piece by piece.
class RoomView {
public:
    RoomView() = delete;

    static void LoadRoom(int roomIndex, Action onShown);
    static void Hide();
};
