#pragma once

#include "engine/core/Math.h"

class Node;

// The home screen's buttons. So far there is one, which opens the board.
class HudManager {
public:
    HudManager() = delete;

    static constexpr int ShopPage = 0, SubGamePage = 3;

    static void Create() { }
    static void Show();
    static void Hide();
    static bool IsAcitve(); // shown or showing
    static void Update() { } // every frame
    static void UnLockEvent() { } // lets the player touch it again
    static void PageTo(int page) { } // 2 is the home

    static Node* StartBtn(); // leads to the board
    static Vec3 ItemPos(); // where items fly that wait for the board
};
