#include "common_ui/GamePopManager.h"

#include "ui/UIWindow.h"

#include <gtest/gtest.h>

TEST(GamePopManagerTest, HeldWindowsLeaveOneByOneOrTogether)
{
    const auto first = std::make_shared<UIWindow>(), second = std::make_shared<UIWindow>();
    GamePopManager::m_onGameEndNeedPopWindow[3] = first;
    GamePopManager::m_onGameEndNeedPopWindow[14] = second;
    EXPECT_FALSE(GamePopManager::HasWindow(nullptr)) << "though some places are empty";
    EXPECT_FALSE(GamePopManager::RemoveWindow(nullptr));
    EXPECT_TRUE(GamePopManager::RemoveWindow(first.get()));
    EXPECT_FALSE(GamePopManager::RemoveWindow(first.get()));
    EXPECT_TRUE(GamePopManager::HasWindow(second.get()));
    GamePopManager::ClearWindow();
    EXPECT_FALSE(GamePopManager::HasWindow(second.get()));
}
