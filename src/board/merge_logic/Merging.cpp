#include "board/GameRandom.h"
#include "board/ItemGroups.h"
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/NewChainManager.h"
#include "events/WeekChallengeManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/Edition.h"

#include <algorithm>

void MergeLogic::MergeItem(Position from, Position to, bool needReduceCount)
{
    const ItemPtr source = GetAreaItem(from);
    const ItemPtr result = GetAreaItem(to);
    const int oldId = result->Id();
    const int group = result->groupId;
    const int level = ++result->mergeLevel;

    if (const auto* config = MergeDataManager::Instance()->GetContainerConfig(group, level)) {
        RechargeMerged(*result, *source, *config);
        AnnounceContainer(group, level);
    }
    if (const auto* config = MergeDataManager::Instance()->GetGiftConfig(group, level))
        RefillMergedGift(*result, *source, *config);

    mergeView->MergeItem(to, *result);
    mergeView->OnAreaNotFull();
    Discover(to, group, level);
    WeakenNeighbours(to);

    userMergeData->mergeItems[from] = nullptr;
    RemoveItemCount(oldId, needReduceCount ? 2 : 1);
    AddItemCount(result->Id(), 1);
    if (auto* challenges = WeekChallengeManager::Instance())
        challenges->OnMergeItem();
    mergeView->RefreshItem(from);
    ZazazEderidezIduvarive::Track_first_merge();
    merged(*result, to);
}

void MergeLogic::RechargeMerged(
    Item& merged, const Item& source, const MergeData::ContainerItem& config) const
{
    if (config.emptyInit) {
        merged.StartCoolDowns(config);
        if (config.isAuto)
            merged.StartAutoStock(config);
    } else if (config.isAuto) {
        merged.autoContainerCd = 0;
        merged.autoContainerTimes = config.autoTimes;
    } else if (config.overType != MergeData::ContainerItem::OverType::CD)
        merged.products = MergeDataManager::Instance()->GetContainerProducts(config, config.times);
    else
        merged.ChargeAfterMerge(source, config);
}

// Tells the item chains of a new producer, and the player when it is his best so far.
void MergeLogic::AnnounceContainer(int group, int level)
{
    if (TryEndDisuseChain(group, level) || !IsNewContainerLevel(group, level))
        return;
    if (auto* chains = NewChainManager::Instance(); chains && ChainSettingData::Instance->isNewRule)
        chains->OnContainerLevelUp(group);
    ShowNewContainerUI(group, level);
}

bool MergeLogic::TryEndDisuseChain(int group, int level)
{
    auto* chains = ChainManager::Instance();
    if (ChainSettingData::Instance->isNewRule || !chains || !chains->EndDisuseChain(group, level))
        return false;
    chains->OnEndDisuseChain();
    return true;
}

bool MergeLogic::IsNewContainerLevel(int group, int level) const
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(group, level);
    return config && !config->products.empty() && GetUserMergedInfo(group, level) == 0
        && level >= GetMaxInfoLevel(group);
}

void MergeLogic::ShowNewContainerUI(int group, int level)
{
    const bool isFirst = !MergeDataManager::Instance()->GetContainerConfig(group, level - 1);
    Instance()->mergeScreen->PopNewContainer(group, level, isFirst);
}

// It holds what its new level gives. A level gift keeps every producer that either of the two carried, too.
void MergeLogic::RefillMergedGift(Item& merged, const Item& source, const MergeData::GiftItem& config) const
{
    std::vector<int> contents = GetGiftProducts(config);
    if (merged.groupId == ItemGroup::LevelGift)
        for (const std::vector<int>* old : { &source.products, &std::as_const(merged.products) })
            std::ranges::copy_if(*old, std::back_inserter(contents),
                [](int mergeId) { return MergeDataManager::Instance()->IsContainerItem(mergeId / 100); });
    GameRandom::Shuffle(contents);
    merged.products = std::move(contents);
}

void MergeLogic::WeakenNeighbours(Position cell)
{
    for (const TDirection direction : SideDirections) {
        const Position neighbour = cell.GoTo(direction);
        const ItemPtr item = GetAreaItem(neighbour);
        if (!item || item->lockLevel <= 1)
            continue;
        SetGridLockLevel(neighbour, 1);
        mergeView->RefreshItem(neighbour);
    }
}

void MergeLogic::SetGridLockLevel(Position cell, int lockLevel)
{
    const ItemPtr item = GetMergeItem(cell);
    if (!item)
        return;
    if (item->GetLockType() == UserMergeData::LockType::Lock)
        mergeView->PlayEffect("Effect_CartonExplode", cell, OneVec, 0);
    else if (item->GetLockType() == UserMergeData::LockType::WeakLock && Edition::BurstsWebs())
        mergeView->PlayEffect("Effect_SpiderWeb_1", cell, OneVec, 0);

    item->lockLevel = lockLevel;
    if (lockLevel > 1)
        return;
    SetUserMergedInfo(item->groupId, item->mergeLevel, lockLevel == 1 ? 1 : 2);
    if (lockLevel == 0)
        ZazazEderidezIduvarive::Track_Unlock_space(GetGameSpace(), cell.ToString());
}
