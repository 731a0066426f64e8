#include "economy/ChainManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy/GameRewardManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "engine/core/Contains.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "framework/tools/EnumName.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <algorithm>

using ChainTree = ChainSettingData::ChainTree;

namespace {
constexpr int FirstItemLevel = 3; // of the next chain's producer that the player gets
}

ChainManager::ChainManager()
    : SingleInstance(KeepFirst {})
{
    if (Instance() == this)
        LoadData();
}

void ChainManager::LoadData()
{
    userData = {};
    ReadSaved(DATA_STRING, userData);
    if (auto* store = ContainerStoreManager::Instance())
        store->CheckDisuseItem(userData.disusedContainer);
}

void ChainManager::WriteData() const
{
    DB::SetString(DATA_STRING, RecordText(userData));
}

// --- Retiring ---

void ChainManager::OnLevelUp()
{
    if (auto* store = ContainerStoreManager::Instance())
        store->TryUnlockStoreGrid();
    CheckDisuse(true);
}

void ChainManager::CheckDisuse(bool levelUp)
{
    if (ChainSettingData::Instance->isNewRule)
        return;
    if (userData.disuseState != DisuseState::None) {
        const int group = userData.disusingContainerGroup;
        if (levelUp || !IsAtTopLevel(group))
            return;
        SetState(DisuseState::Immediately);
        EndDisuseChain(group, MergeLogic::Instance()->GetMaxInfoLevel(group));
        GameDebug::Log(TAG, "FixedDisuseChain");
        return;
    }

    const int level = LocalUser::Current().mergeLevel + (levelUp ? 1 : 0);
    const auto& retired = userData.disusedContainer;
    const auto isDue = [level, &retired](const ChainTree& tree) {
        return tree.nextGroupId >= 0 && tree.startDisuseLevel != 0 && tree.finishDisuseLevel != 0
            && level >= tree.startDisuseLevel && !Contains(retired, tree.containerGroupId);
    };
    const auto& trees = ChainSettingData::Instance->chainTree;
    if (const auto due = std::ranges::find_if(trees, isDue); due != trees.end())
        StartDisuse(due->containerGroupId, due->finishDisuseLevel, level);
}

void ChainManager::StartDisuse(int group, int finishLevel, int level)
{
    constexpr int FastLevels = 2;
    userData.disusingContainerGroup = group;
    if (IsAtTopLevel(group)) {
        SetState(DisuseState::Immediately);
        EndDisuseChain(group, MergeLogic::Instance()->GetMaxInfoLevel(group));
    } else {
        const bool isLate = level >= finishLevel;
        userData.finishDisuseLevel = isLate ? level + FastLevels : finishLevel;
        SetState(isLate ? DisuseState::Fast : DisuseState::Normal);
    }
    GameDebug::Log(TAG, "StartDisuseChain");
}

void ChainManager::SetState(DisuseState state)
{
    userData.disuseState = state;
    TrackStart(userData.disusingContainerGroup, EnumName(state));
    SaveData();
}

bool ChainManager::EndDisuseChain(int group, int level)
{
    if (userData.disuseState == DisuseState::None || group != userData.disusingContainerGroup
        || level < MergeDataManager::Instance()->GetGroupMaxLevel(group))
        return false;
    GameDebug::Log(TAG, "EndDisuseChain");
    userData.disuseState = DisuseState::None;
    userData.curTaskIndex = 0;
    SaveData();
    HandOver(group, level);
    TrackFinish(group);
    if (auto* store = ContainerStoreManager::Instance())
        store->SetItemState(group, ContainerStoreManager::ItemState::Disused);
    if (auto* orders = MergeTaskManager::Instance())
        orders->TrySaveBeforeDisuseTask();
    return true;
}

void ChainManager::HandOver(int group, int level)
{
    disused = { group, level };
    waittingPopDisuseChain = true;
    std::erase(userData.chains, group);
    userData.disusedContainer.push_back(group);

    const ChainTree* tree = ChainSettingData::Instance->GetTree(group);
    if (!tree || tree->nextGroupId < 0)
        return; // the settings have changed meanwhile
    userData.chains.push_back(tree->nextGroupId);
    GameRewardManager::Instance()
        ->AppendItem(MergeReward::Item(tree->nextGroupId * 100 + FirstItemLevel), "NewChain")
        .AppendItem(MergeReward::Item(ItemGroup::Basket * 100), "NewChain");
    if (auto* endlessOrders = NewInfiniteTaskManager::Instance())
        endlessOrders->OnStartNewChain();
}

void ChainManager::OnEndDisuseChain()
{
    waittingPopDisuseChain = false;
    const ChainTree* tree = ChainSettingData::Instance->GetTree(disused.group);
    if (tree && tree->nextGroupId >= 0)
        MergeLogic::Instance()->mergeScreen->PopDisusedChain(
            disused.group, disused.level, tree->nextGroupId, FirstItemLevel);
}

// --- Questions ---

int ChainManager::GetNeedCount(int group) const
{
    return 1 << std::min(MergeDataManager::Instance()->GetGroupMaxLevel(group), 30);
}

const MergeTask::TaskItem* ChainManager::GetLaterTaskItem()
{
    return NextLaterTask(GetLastestGroup(), userData.curTaskIndex);
}

bool ChainManager::IsDisusedItem(int group) const
{
    return std::ranges::any_of(
        userData.disusedContainer, [group](int retired) { return IsCovered(retired, group); });
}

bool ChainManager::IsRealDisusedItem(int group) const
{
    const auto* store = ContainerStoreManager::Instance();
    return store && std::ranges::any_of(userData.disusedContainer, [store, group](int retired) {
        return store->GetItemState(retired) > ContainerStoreManager::ItemState::Disused
            && IsCovered(retired, group);
    });
}

bool ChainManager::IsDisuseTask(const MergeTask::TaskItem& order) const
{
    return std::ranges::any_of(order.collects, [this](const MergeTask::CollectItem& wanted) {
        return IsDisusedItem(ItemGroup::Of(wanted.mergeId));
    });
}

bool ChainManager::IsRealDisuseTask(const MergeTask::TaskItem& order) const
{
    return std::ranges::any_of(order.collects, [this](const MergeTask::CollectItem& wanted) {
        return IsRealDisusedItem(ItemGroup::Of(wanted.mergeId));
    });
}

// By how far the player has come with the group itself, on its chain's scale.
float ChainManager::GetDifficultScore(int group) const
{
    const ChainSettingData& settings = *ChainSettingData::Instance;
    const ChainTree* tree = settings.GetTree(group);
    if (!tree)
        tree = settings.GetTree(GetContainerId(group));
    if (!tree || tree->difficultScore.empty())
        return 1;
    const std::size_t reached = MergeLogic::Instance()->GetMinContainerLevel(group);
    return tree->difficultScore[std::min(reached, tree->difficultScore.size() - 1)];
}
