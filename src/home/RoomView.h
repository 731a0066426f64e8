#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "home/room/RoomStage.h"

#include <optional>
#include <string>
#include <vector>

// A finished room once more, over everything else: its furniture grows in piece by piece. Nothing
// opens it yet.
class RoomView {
public:
    RoomView() = delete;

    static void LoadRoom(int roomIndex, Action onShown);
    static void Hide();

private:
    static Routine Play(int roomIndex, Action onShown);
    static void Show(const RoomData& room);
    static Routine GrowIn(RoomData room, int roomIndex);

    static inline Ref<Node> roomView;
    static inline std::optional<RoomStage> stage;
    static inline std::vector<std::string> ownBundles; // which nobody else had loaded
    static inline Routine playing;
};
