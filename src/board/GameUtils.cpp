#include "board/GameUtils.h"

#include "economy/ChainManager.h"
#include "economy/SpContainerSettingData.h"
#include "engine/core/Contains.h"
#include "framework/ScreenAdaption.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"

#include <algorithm>

using SubGame = SubGameManager::SubGame;
using SpContainerConfig = SpContainerSettingData::SpContainerConfig;

namespace {
// Whether that is what one of the events with a producer of their own has there.
bool HasAnyEvent(int SpContainerConfig::*member, int number)
{
    const auto& settings = SpContainerSettingData::Instance;
    return settings && std::ranges::count(settings->configs, number, member) > 0;
}
}

Vec3 GameUtils::GetAreaOffset(SubGame game)
{
    const bool hasNotch = ScreenAdaption::Instance().FringeSize() > 0;
    if (game == SubGame::MasterBuilder)
        return { -65, hasNotch ? 0.f : 65.f, 0 };
    return game == SubGame::JewelMiner ? Vec3 { 0, -70, 0 } : Vec3 {};
}

TDirection GameUtils::GetDirFromPos(Position from, Position to)
{
    using enum TDirection;
    if (from == to)
        return EDir_InSitu;
    if (from.x == to.x)
        return to.y > from.y ? EDir_Down : EDir_Up;
    if (from.y == to.y)
        return to.x > from.x ? EDir_Right : EDir_Left;
    if (to.x > from.x)
        return to.y > from.y ? EDir_RightDown : EDir_RightUp;
    return to.y > from.y ? EDir_LeftDown : EDir_LeftUp;
}

const std::vector<int>& GameUtils::BaseContainer()
{
    return MergeDataManager::Instance()->mergeData.baseContainers;
}

bool GameUtils::IsBaseContainer(int group)
{
    if (Contains(BaseContainer(), group))
        return true;
    const auto* chains = ChainManager::Instance();
    return chains && Contains(chains->GetCurrentChains(), group);
}

bool GameUtils::IsBaseContainerMainItem(int group)
{
    const auto* chain = MergeDataManager::Instance()->GetMergeGroup(group);
    return chain && chain->isMainItem;
}

bool GameUtils::IsSpContainerContainerGroup(int group)
{
    return HasAnyEvent(&SpContainerConfig::containerGroup, group);
}

bool GameUtils::IsMagicWand(int mergeId)
{
    return HasAnyEvent(&SpContainerConfig::magicWandId, mergeId);
}

bool GameUtils::CanCopyCamItem(int group)
{
    constexpr int Clues = 26;
    return group != Clues && !IsBaseContainer(group) && !IsSpContainerContainerGroup(group);
}

bool GameUtils::IsForceAddMergeItem(int mergeId)
{
    const auto* chain = MergeDataManager::Instance()->GetMergeGroup(ItemGroup::Of(mergeId));
    return chain && chain->comesAtOnce;
}

std::string GameUtils::GetSubGameLockIcon(SubGame game, int lockLevel)
{
    if (game == SubGame::MasterBuilder)
        return lockLevel == 1 ? "masterbuilder_lock_0" : "masterbuilder_lock_1";
    if (game == SubGame::JewelMiner)
        return lockLevel == 1 ? "jewelminer_lock_0" : "jewelminer_lock";
    return "grid_lock_" + std::to_string(lockLevel);
}

std::string GameUtils::GetGridBgIcon(SubGame game, bool isDark)
{
    if (game == SubGame::MasterBuilder)
        return isDark ? "masterbuilder_bg_1" : "masterbuilder_bg_0";
    if (game == SubGame::JewelMiner)
        return isDark ? "jewelminerbg_1" : "jewelminerbg_2";
    return {};
}

std::string GameUtils::GetSubGameUnlockGridEffect(SubGame game, int lockLevel)
{
    if (game == SubGame::JewelMiner)
        return lockLevel > 1 ? "Effect_RockSplintering" : "";
    if (game != SubGame::MasterBuilder || lockLevel < 1)
        return {};
    return lockLevel == 1 ? "Effect_SpiderWeb" : "Effect_SoilSplintering";
}

std::string GameUtils::GetUnlockGridSound(SubGame game, int lockLevel)
{
    const bool isSubGame = game == SubGame::MasterBuilder || game == SubGame::JewelMiner;
    return isSubGame && lockLevel > 1 ? "sound_clodbreak" : "";
}
