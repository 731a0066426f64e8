#pragma once

#include <array>
#include <memory>

class UIWindow;

// Windows that are held back to be shown when a game ends. No feature holds one back yet.
class GamePopManager {
public:
    GamePopManager() = delete;

    static bool HasWindow(const UIWindow* window);
    static bool RemoveWindow(const UIWindow* window); // whether it was there
    static void ClearWindow(); // all of them

    static inline std::array<std::shared_ptr<UIWindow>, 15> m_onGameEndNeedPopWindow;
};
