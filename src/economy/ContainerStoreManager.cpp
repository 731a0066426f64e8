/*
 * Keeps one entry per producer group and moves it from in use, through retired and opened, to a
 * place that can be filled and emptied again. Retirement, a level-up and the player having seen
 * that level-up each push entries one step on, and SetItemState is where the states change and the
 * reward follows them. The actual move between board and store is left to a logic object chosen by
 * the chain rule. Loading runs the same steps, so it can advance entries too.
 */
#include "economy/ContainerStoreManager.h"

#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/GameRewardManager.h"
#include "economy/container_store/StoreLogic.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "merging/KnownItems.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ModuleSwitch.h"

#include <fmt/format.h>

ContainerStoreManager::ContainerStoreManager()
    : SingleInstance(RefuseSecond { "重复的单例：ContainerStoreManager" })
{
    Init();
}

ContainerStoreManager::~ContainerStoreManager() = default;

// --- The save ---

void ContainerStoreManager::Init()
{
    LoadItems();
    // Indexing creates an entry in its default state for each chain that the save doesn't know
    // yet, and leaves saved ones as they are. SetInStoreItem needs this, as it ignores a group
    // without an entry.
    for (const ChainSettingData::ChainTree& tree : ChainSettingData::Instance->chainTree)
        storeItem[tree.containerGroupId];
    // A kept producer outweighs the saved state: its entry has to be InStore.
    for (const int group : GetAllStoreGroups())
        if (GetInStoreItem(group))
            SetItemState(group, ItemState::InStore);
    // Loading counts as having seen the level-up, so places that were still at Unlock become new
    // ones here.
    TryAddNewGrid();
    if (ChainSettingData::Instance->isNewRule)
        logic = std::make_unique<StoreLogic_New>();
    else
        logic = std::make_unique<StoreLogic_Old>();
}

void ContainerStoreManager::LoadItems()
{
    // Init also runs when the save was replaced, and entries of the old one must not survive that.
    storeItem.Clear();
    const std::string saved = DB::GetString(KEY_CONTAINER_DATA);
    std::string error;
    // A save that can't be parsed is only logged; loading goes on with what the map holds then.
    if (!saved.empty() && !ParseRecord(saved, storeItem, &error))
        GameDebug::LogError(TAG, "容器仓库数据加载失败：{}", error);
    // A text has an item for every entry. Only producers that were merged are ever put in.
    for (auto& [group, entry] : storeItem)
        if (entry.item && (entry.item->groupId != group || entry.item->mergeLevel < 1))
            entry.item = nullptr;
        else if (entry.item)
            KnownItems::Fit(*entry.item); // or it waits here, out of sight
}

// Writes all entries at once. SetItemState, SetInStoreItem and ClaimReward change memory only, so
// their callers have to see to the saving.
void ContainerStoreManager::SaveUserData() const
{
    DB::SetString(KEY_CONTAINER_DATA, RecordText(storeItem));
}

// --- Life of an entry ---

void ContainerStoreManager::CheckDisuseItem(const std::vector<int>& disusedContainers)
{
    for (const int group : disusedContainers)
        if (GetItemState(group) == ItemState::Using)
            SetItemState(group, ItemState::Disused);
}

void ContainerStoreManager::SetItemState(int group, ItemState state)
{
    StoreItem& entry = storeItem[group];
    // States up to NewGrid are refused unless they lead forwards: asking for NewGrid (3) while the
    // producer is InStore (5) does nothing. OutStore and InStore pass this test from any state,
    // since the producer may go back and forth.
    if (state <= ItemState::NewGrid && entry.itemState >= state)
        return;
    entry.itemState = state;
    // The reward moves one step only from the step before it. After Claimed, taking the producer
    // out and putting it in again therefore earns nothing more.
    if (state == ItemState::InStore && entry.rewardState == RewardState::Unlock)
        entry.rewardState = RewardState::WaitClaim;
    else if (state == ItemState::NewGrid && entry.rewardState == RewardState::Locked)
        entry.rewardState = RewardState::Unlock;
    DetectActive();
}

void ContainerStoreManager::TryUnlockStoreGrid()
{
    const std::vector<int> groups = GroupsAt(ItemState::Disused);
    if (groups.empty())
        return;
    // All places open before the orders are asked, so that they meet the new states of every
    // group.
    for (const int group : groups)
        SetItemState(group, ItemState::Unlock);
    if (auto* orders = MergeTaskManager::Instance())
        orders->TryFinishCurrentDisuseTask();
}

void ContainerStoreManager::TryAddNewGrid()
{
    for (const int group : GroupsAt(ItemState::Unlock)) {
        SetItemState(group, ItemState::NewGrid);
        QuillvanePlugin::GA.LogEvent(fmt::format("ContainerStoreUnlock:{}", group));
        ZazazEderidezIduvarive::Track_disuse_tree(group, "StoreUnlock", "");
    }
    // Needed even when no place was new: after loading, this may be the first time that isActive
    // is worked out.
    DetectActive();
}

// --- Moving the producer ---

bool ContainerStoreManager::MoveToStore(int group, Position cell)
{
    return logic->MoveToStore(group, cell);
}
bool ContainerStoreManager::MoveToArea(int group)
{
    return logic->MoveToArea(group);
}

// The caller must read the state before it changes it. A producer coming back from OutStore isn't
// reported again.
void ContainerStoreManager::IStoreLogic::ReportPutIn(int group, ItemState stateBefore)
{
    if (stateBefore != ItemState::NewGrid)
        return;
    QuillvanePlugin::GA.LogEvent(fmt::format("ContainerStorePutIn:{}", group));
    ZazazEderidezIduvarive::Track_disuse_tree(group, "StorePutIn", "");
}

bool ContainerStoreManager::ClaimReward(int group)
{
    StoreItem* entry = storeItem.Find(group);
    if (!entry || entry->rewardState != RewardState::WaitClaim)
        return false;
    // Marked before the diamonds are paid, so a repeated call finds nothing to claim.
    entry->rewardState = RewardState::Claimed;
    GameRewardManager::Instance()
        ->AppendMoney(ChainSettingData::Instance->inStoreReward, "ContainerStore")
        .Finished();
    return true;
}

// --- Questions ---

void ContainerStoreManager::DetectActive()
{
    isActive = ModuleSwitch::Instance->ContainerStore.IsActive() && HasDisusedItem();
}

bool ContainerStoreManager::HasDisusedItem() const
{
    // Disused and Unlock don't count yet; an entry matters here from NewGrid on, and still does
    // when its producer is out on the board.
    for (const auto& [group, entry] : storeItem)
        if (entry.itemState >= ItemState::NewGrid)
            return true;
    return false;
}

ContainerStoreManager::ItemState ContainerStoreManager::GetItemState(int group) const
{
    const StoreItem* entry = storeItem.Find(group);
    return entry ? entry->itemState : ItemState::Using;
}

UserMergeData::MergeItemPtr ContainerStoreManager::GetInStoreItem(int group) const
{
    const StoreItem* entry = storeItem.Find(group);
    return entry ? entry->item : nullptr;
}
// Changes the kept producer but not the state, which has to be set separately. Null empties the
// place.
void ContainerStoreManager::SetInStoreItem(int group, UserMergeData::MergeItemPtr item)
{
    if (StoreItem* entry = storeItem.Find(group))
        entry->item = std::move(item);
}

int ContainerStoreManager::GetNewItemCount() const
{
    return static_cast<int>(GroupsAt(ItemState::NewGrid).size());
}

std::vector<int> ContainerStoreManager::GetAllStoreGroups() const
{
    std::vector<int> groups;
    for (const auto& [group, entry] : storeItem)
        groups.push_back(group);
    return groups;
}

std::vector<int> ContainerStoreManager::GroupsAt(ItemState state) const
{
    std::vector<int> groups;
    for (const auto& [group, entry] : storeItem)
        if (entry.itemState == state)
            groups.push_back(group);
    return groups;
}

int ContainerStoreManager::FirstGroup(ItemState state) const
{
    const std::vector<int> groups = GroupsAt(state);
    return groups.empty() ? -1 : groups.front();
}
