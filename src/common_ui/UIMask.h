#pragma once

#include "engine/core/Object.h"

class Node;

// The dim picture behind pop-ups. Windows ask for it or let it go; several changes of mind in one frame count
// as the last one.
class UIMask {
public:
    UIMask() = delete;

    static void NeedActive(bool isNeeded) { needShow = isNeeded; }
    static void Update(); // every frame
    static void Show();
    static void Hide();

private:
    static void Init();

    static inline bool needShow = false;
    static inline bool isShown = false;
    static inline Ref<Node> mask;
};
