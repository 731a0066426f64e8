#pragma once

#include "engine/core/Math.h"
#include "events/SubGameManager.h"
#include "merging/Position.h"

#include <string>
#include <vector>

// What the main board and the event boards share: the special groups of items, and names of sounds, sprites
// and effects.
class GameUtils {
public:
    GameUtils() = delete;

    static Vec3 GetAreaOffset(SubGameManager::SubGame game);
    // From one cell towards another; in place for the same cell.
    static TDirection GetDirFromPos(Position from, Position to);

    // --- Facts about items, from the item tables ---
    // The base producers, in the order in which baskets are given to them.
    static const std::vector<int>& BaseContainer();
    static bool IsBaseContainer(int group); // also one of the player's chains
    static bool IsBaseContainerMainItem(int group);
    static bool IsSpContainerContainerGroup(int group);
    static bool IsMagicWand(int mergeId); // a special container event begins with it
    static bool CanCopyCamItem(int group);
    // Rewards of these go onto the board at once.
    static bool IsForceAddMergeItem(int mergeId);

    // --- Names; empty where there is none ---
    static std::string GetSubGameLockIcon(SubGameManager::SubGame game, int lockLevel);
    static std::string GetGridBgIcon(SubGameManager::SubGame game, bool isDark);
    static std::string GetSubGameUnlockGridEffect(SubGameManager::SubGame game, int lockLevel);
    static std::string GetUnlockGridSound(SubGameManager::SubGame game, int lockLevel);

    // The developer's ways to start all over: after a question, they delete everything and end the game.
    static void ClearUserData(); // the cloud account's copy as well
    static void ClearLocalData();
};
