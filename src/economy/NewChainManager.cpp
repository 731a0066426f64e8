#include "economy/NewChainManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "framework/tools/EnumName.h"
#include "merging/MergeDataManager.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <cmath>

using ChainTree = ChainSettingData::ChainTree;
using State = NewChainManager::UserChainState;

namespace {
// The state that a level puts a chain into; None when it changes nothing.
State StateAt(int level, const ChainTree& tree)
{
    if (tree.finishDisuseLevel >= 1 && level >= tree.finishDisuseLevel)
        return State::Disuse;
    if (tree.activeLevel >= 1 && level >= tree.activeLevel)
        return State::Active;
    if (tree.startDisuseLevel >= 0 && level >= tree.startDisuseLevel)
        return State::Upgrade;
    return State::None;
}

// The mean worth of what a producer gives, counting only the group that it mostly gives. 0 when it gives
// nothing.
float GetContainerHard(const MergeData::ContainerItem* container)
{
    if (!container || container->products.empty())
        return 0;
    const auto& products = container->products;
    const int mainGroup
        = std::ranges::max_element(products, {}, &MergeData::ProductItem::value)->mergeId / 100;
    float hard = 0, weights = 0;
    for (const MergeData::ProductItem& product : products) {
        weights += static_cast<float>(product.value);
        if (ItemGroup::Of(product.mergeId) == mainGroup)
            hard += std::ldexp(static_cast<float>(product.value), ItemGroup::LevelOf(product.mergeId));
    }
    return weights > 0 ? hard / weights : 0;
}

float GetBaseHard(int group)
{
    const auto& items = *MergeDataManager::Instance();
    for (int level = 0; level < items.GetGroupMaxLevel(group); ++level)
        if (const float hard = GetContainerHard(items.GetContainerConfig(group, level)); hard > 0)
            return hard;
    return 1;
}
}

bool NewChainManager::UserChain::IsCurrent() const
{
    return state == State::Upgrade || state == State::Active;
}

NewChainManager::NewChainManager()
    : SingleInstance(KeepFirst {})
{
    if (Instance() == this)
        LoadData();
}

// --- The save ---

void NewChainManager::LoadData()
{
    userData = {};
    if (!ReadSaved(DATA_STRING, userData) && ChainSettingData::Instance->isNewRule)
        OnLevelUp(true);
    FixedNewChain();

    std::vector<int> disused;
    for (const UserChain& chain : userData.userChains)
        if (chain.state == State::Disused)
            disused.push_back(chain.groupId);
    if (auto* store = ContainerStoreManager::Instance())
        store->CheckDisuseItem(disused);
}

void NewChainManager::WriteData() const
{
    DB::SetString(DATA_STRING, RecordText(userData));
}

// One edition had a chain too many.
void NewChainManager::FixedNewChain()
{
    constexpr const char* Done = "FixedNewChain130";
    if (!Edition::HadSurplusChain() || DB::HasKey(Done))
        return;
    DB::SetInt(Done, 1);
    auto& chains = userData.userChains;
    if (const auto found = std::ranges::find(chains, 66, &UserChain::groupId); found != chains.end()) {
        chains.erase(found);
        SaveData();
    }
}

NewChainManager::UserChain* NewChainManager::Find(int group)
{
    return const_cast<UserChain*>(std::as_const(*this).Find(group));
}
const NewChainManager::UserChain* NewChainManager::Find(int group) const
{
    const auto found = std::ranges::find(userData.userChains, group, &UserChain::groupId);
    return found == userData.userChains.end() ? nullptr : &*found;
}

NewChainManager::UserChain& NewChainManager::RecordOf(int group)
{
    if (UserChain* chain = Find(group))
        return *chain;
    return userData.userChains.emplace_back(
        UserChain { .groupId = group, .startLevel = LocalUser::Current().mergeLevel });
}

// --- Life ---

void NewChainManager::OnLevelUp(bool onInit)
{
    if (auto* store = ContainerStoreManager::Instance(); store && !onInit)
        store->TryUnlockStoreGrid();
    const int level = LocalUser::Current().mergeLevel + (onInit ? 0 : 1);
    for (const ChainTree& tree : ChainSettingData::Instance->chainTree) {
        UserChain& chain = RecordOf(tree.containerGroupId);
        const State state = StateAt(level, tree);
        if (chain.state != State::Disused && state != State::None && chain.state != state)
            Enter(chain, state);
    }
    TryDisuse();
    SaveData();
}

void NewChainManager::Enter(UserChain& chain, UserChainState state)
{
    chain.state = state;
    TrackStart(chain.groupId, EnumName(state));
    auto* endlessOrders = NewInfiniteTaskManager::Instance();
    if (endlessOrders && state == State::Disuse)
        endlessOrders->taskData.ResetTargetGroup();
    if (endlessOrders && state == State::Upgrade)
        endlessOrders->OnStartNewChain();
}

bool NewChainManager::CanRetire(const UserChain& chain)
{
    return chain.state == State::Disuse && !MergeTaskManager::Instance()->HasDisuseTask(chain.groupId)
        && IsAtTopLevel(chain.groupId);
}

// One at a time: the others wait for the next level.
void NewChainManager::TryDisuse()
{
    if (!MergeLogic::Instance() || !MergeTaskManager::Instance())
        return;
    const auto found = std::ranges::find_if(userData.userChains, &NewChainManager::CanRetire);
    if (found == userData.userChains.end())
        return;
    found->state = State::Disused;
    waittingPopDisuseChain = true;
    if (auto* store = ContainerStoreManager::Instance())
        store->SetItemState(found->groupId, ContainerStoreManager::ItemState::Disused);
    TrackFinish(found->groupId);
}

void NewChainManager::OnEndDisuseChain()
{
    waittingPopDisuseChain = false;
    SaveData();
}

// --- Difficulty ---

// The best producer so far gives more than the first one did: by that factor the chain is easier.
void NewChainManager::OnContainerLevelUp(int group)
{
    UserChain* chain = Find(group);
    if (!chain)
        return;
    const int level = MergeLogic::Instance()->GetMaxInfoLevel(group) + 1;
    const float hard = GetContainerHard(MergeDataManager::Instance()->GetContainerConfig(group, level));
    if (hard <= 0)
        return;
    const float difficulty = GetBaseHard(group) / hard;
    GameDebug::Log(
        TAG, "组ID:{} 当前最高等级:{} 难度更新:{}=>{}", group, level, chain->difficulty, difficulty);
    chain->difficulty = difficulty;
    SaveData();
}

float NewChainManager::GetDifficultScore(int group) const
{
    const UserChain* chain = Find(group);
    if (!chain)
        return 1;
    GameDebug::Log(TAG, "组ID:{} 当前难度:{}", group, chain->difficulty);
    return chain->difficulty == 0 ? 1 : chain->difficulty;
}

// --- Questions ---

std::vector<int> NewChainManager::GetCurrentChains() const
{
    std::vector<int> open, closed;
    for (const UserChain& chain : userData.userChains) {
        if (chain.IsCurrent())
            open.push_back(chain.groupId);
        else if (chain.state == State::None)
            closed.push_back(chain.groupId);
    }
    if (!open.empty())
        return open;
    GameDebug::LogError("容错处理", "没有当前正活跃的链,检查等级或配置是否正确");
    return closed;
}

int NewChainManager::GetLastestGroup() const
{
    int newest = -1, openLevel = 0;
    for (const UserChain& chain : userData.userChains) {
        const ChainTree* tree = ChainSettingData::Instance->GetTree(chain.groupId);
        if (!chain.IsCurrent() || !tree || tree->startDisuseLevel <= openLevel)
            continue;
        newest = chain.groupId;
        openLevel = tree->startDisuseLevel;
    }
    return newest;
}

const MergeTask::TaskItem* NewChainManager::GetLaterTaskItem()
{
    UserChain* chain = Find(GetLastestGroup());
    return chain ? NextLaterTask(chain->groupId, chain->curTaskIndex) : nullptr;
}

bool NewChainManager::IsDisusedItem(int group) const
{
    return std::ranges::any_of(userData.userChains, [group](const UserChain& chain) {
        return chain.state == State::Disused && IsCovered(chain.groupId, group);
    });
}
