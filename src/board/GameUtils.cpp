#include "board/GameUtils.h"

#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/SpContainerSettingData.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/TimeMergeLogic.h"
#include "framework/ScreenAdaption.h"

#include <algorithm>

using SubGame = SubGameManager::SubGame;

namespace {
bool IsMainBoardInPlay()
{
    return MergeLogic::Instance() && MergeLogic::Instance()->IsPlaying();
}

bool IsTimeMergeIn(std::initializer_list<TimeMergeLogic::GameFlow> flows)
{
    const auto* game = TimeMergeLogic::Instance();
    return game && std::ranges::find(flows, game->CurrentFlow()) != flows.end();
}

bool IsSubGameInPlay()
{
    return SubGameLogic::Instance() && SubGameLogic::Instance()->IsPlaying();
}
}

float GameUtils::GetXPos(int column)
{
    using enum TimeMergeLogic::GameFlow;
    const auto x = static_cast<float>(column);
    if (IsMainBoardInPlay())
        return MergeLogic::GetXPos(x);
    if (IsTimeMergeIn({ Playing, WaittingAction }))
        return TimeMergeLogic::GetXPos(x);
    return IsSubGameInPlay() ? SubGameLogic::GetXPos(x) : 0;
}

float GameUtils::GetYPos(int row)
{
    using enum TimeMergeLogic::GameFlow;
    const auto y = static_cast<float>(row);
    if (IsMainBoardInPlay())
        return MergeLogic::GetYPos(y);
    if (IsTimeMergeIn({ Playing, WaittingAction }))
        return TimeMergeLogic::GetYPos(y);
    return IsSubGameInPlay() ? SubGameLogic::GetYPos(y) : 0;
}

Vec3 GameUtils::GetAreaPos(int column, int row)
{
    return { GetXPos(column), -GetYPos(row), 0 };
}

Vec3 GameUtils::AreaOffset()
{
    if (IsMainBoardInPlay())
        return MergeLogic::GameAreaOffset;
    if (IsTimeMergeIn({ TimeMergeLogic::GameFlow::Playing }))
        return TimeMergeLogic::GameAreaOffset;
    return IsSubGameInPlay() ? SubGameLogic::GameAreaOffset : Vec3 {};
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
    if (std::ranges::count(BaseContainer(), group) > 0)
        return true;
    const auto* chains = ChainManager::Instance();
    return chains && std::ranges::count(chains->GetCurrentChains(), group) > 0;
}

bool GameUtils::IsBaseContainerMainItem(int group)
{
    const auto* chain = MergeDataManager::Instance()->GetMergeGroup(group);
    return chain && chain->isMainItem;
}

bool GameUtils::IsSpContainerContainerGroup(int group)
{
    const auto& settings = SpContainerSettingData::Instance;
    return settings
        && std::ranges::find(
               settings->configs, group, &SpContainerSettingData::SpContainerConfig::containerGroup)
        != settings->configs.end();
}

bool GameUtils::CanCopyCamItem(int group)
{
    constexpr int NeverCopied = 26;
    return group != NeverCopied && !IsBaseContainer(group) && !IsSpContainerContainerGroup(group);
}

bool GameUtils::IsForceAddMergeItem(int mergeId)
{
    const auto* chain = MergeDataManager::Instance()->GetMergeGroup(mergeId / 100);
    return chain && chain->comesAtOnce;
}

std::string GameUtils::GetExplodeSound(int group, int)
{
    const auto* chain = MergeDataManager::Instance()->GetMergeGroup(group);
    return chain ? chain->breakSound : "";
}

std::string GameUtils::GetBlockPrefabString(int group, int level)
{
    if (group == ItemGroup::InfiniteHeart && level == 3)
        return "InfiniteEnergyPrefab";
    return group == ItemGroup::Scissors ? "ScissorsPrefab" : "";
}

std::string GameUtils::GetSpecialItemClickAgile(int group, int level)
{
    if (group == ItemGroup::InfiniteHeart && level == 3)
        return "InfiniteEnergy_Click";
    return group == ItemGroup::Scissors ? "Scissors_Click" : "";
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
