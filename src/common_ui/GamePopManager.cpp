#include "common_ui/GamePopManager.h"

#include <algorithm>

static auto Find(const UIWindow* window)
{
    return std::ranges::find(
        GamePopManager::m_onGameEndNeedPopWindow, window, &std::shared_ptr<UIWindow>::get);
}

bool GamePopManager::HasWindow(const UIWindow* window)
{
    return window && Find(window) != m_onGameEndNeedPopWindow.end();
}

bool GamePopManager::RemoveWindow(const UIWindow* window)
{
    if (!HasWindow(window))
        return false;
    *Find(window) = nullptr;
    return true;
}

void GamePopManager::ClearWindow()
{
    m_onGameEndNeedPopWindow.fill(nullptr);
}
