#include "board/MergeHints.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/HeartManager.h"
#include "engine/core/Contains.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <bit>

using LockType = BoardItem::LockType;

namespace {
constexpr int LastLockHintLevel = 5; // higher players free locked items without a hint
}

MergeHints::CellPairs MergeHints::GetMergeItemPos(bool onlyContainer) const
{
    std::vector<int> used;
    CellPairs pairs = FindUnlockPairs(onlyContainer, used);
    for (const auto& [mergeId, count] : board.dictItemCount) {
        if (count < 2 || Contains(used, mergeId) || !IsMergeHint(mergeId, onlyContainer))
            continue;
        const Cells twins = board.userMergeData->mergeItems.FindAll([id = mergeId](const BoardItemPtr& item) {
            return item && item->Id() == id && item->IsFree() && !IsOpenedGift(*item);
        });
        if (twins.size() >= 2)
            pairs.emplace_back(twins[0], twins[1]);
    }
    return pairs;
}

// Free items whose twin is weakly locked, for players who are still learning.
MergeHints::CellPairs MergeHints::FindUnlockPairs(bool onlyContainer, std::vector<int>& used) const
{
    CellPairs pairs;
    if (LocalUser::Current().mergeLevel > LastLockHintLevel)
        return pairs;
    for (const auto& [mergeId, count] : board.dictItemCount) {
        if (!IsMergeHint(mergeId, onlyContainer))
            continue;
        const auto find = [this, id = mergeId](LockType lock) {
            return board.userMergeData->mergeItems.FindFirst([id, lock](const BoardItemPtr& item) {
                return item && item->Id() == id && item->GetLockType() == lock && !IsOpenedGift(*item);
            });
        };
        const Position free = find(LockType::Normal), locked = find(LockType::WeakLock);
        if (!free.IsAvailable() || !locked.IsAvailable())
            continue;
        pairs.emplace_back(free, locked);
        used.push_back(mergeId);
    }
    return pairs;
}

// Whether merging the item is good advice: no order wants it, and it has a next level.
bool MergeHints::IsMergeHint(int mergeId, bool onlyContainer) const
{
    const auto& items = *MergeDataManager::Instance();
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const bool isWanted = board.CanCollect(mergeId) || board.CanFinishTask(mergeId);
    return !isWanted && items.IsAvailableItem(mergeId) && level < items.GetGroupMaxLevel(group)
        && (!onlyContainer || board.IsContainerGroup(group));
}

bool MergeHints::IsOpenedGift(const BoardItem& item)
{
    return !item.giftLock && MergeDataManager::Instance()->GetGiftConfig(item.groupId, item.mergeLevel);
}

MergeHints::Cells MergeHints::GetContainerHelpPos(bool onlyTask) const
{
    if (HeartManager::HeartCount() == 0)
        return {};
    const std::vector<int> wanted = onlyTask ? MissingGroups() : std::vector<int> {};
    const auto gives = [&wanted](const BoardItem& producer) {
        const auto* config
            = MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel);
        return config
            && std::ranges::any_of(config->products, [&wanted](const MergeData::ProductItem& product) {
                   return Contains(wanted, ItemGroup::Of(product.mergeId));
               });
    };
    Cells cells;
    std::vector<int> seen;
    for (const Position cell : BoardCells) {
        const BoardItemPtr item = board.GetAreaItem(cell);
        if (!item || !item->IsFree() || !item->HasCharge() || Contains(seen, item->Id()))
            continue;
        seen.push_back(item->Id());
        if (!onlyTask || gives(*item))
            cells.push_back(cell);
    }
    return cells;
}

// The chains that the first orders lack something of. Three are enough, but an order that takes them past
// three lets all later orders in as well.
std::vector<int> MergeHints::MissingGroups() const
{
    constexpr std::size_t Enough = 3;
    std::vector<int> groups;
    if (const auto* orders = MergeTaskManager::Instance())
        for (const TaskItemPtr& order : orders->currentTasks) {
            if (groups.size() == Enough)
                break;
            for (const MergeTask::CollectItem& wanted : order->collects) {
                if (board.GetAreaItemCount(wanted.mergeId) >= wanted.count)
                    break;
                if (!Contains(groups, ItemGroup::Of(wanted.mergeId)))
                    groups.push_back(ItemGroup::Of(wanted.mergeId));
            }
        }
    return groups;
}

MergeHints::Cells MergeHints::GetGiftHelpPos() const
{
    if (!board.HasEmptyPos())
        return {};
    const bool canUnlock = !board.HasUnlockingGift();
    return board.userMergeData->mergeItems.FindAll([canUnlock](const BoardItemPtr& item) {
        return item && item->IsFree() && item->giftCd <= 0 && (!item->giftLock || canUnlock)
            && MergeDataManager::Instance()->GetGiftConfig(item->groupId, item->mergeLevel);
    });
}

MergeHints::Cells MergeHints::GetMaxLevelResourcePos() const
{
    return board.userMergeData->mergeItems.FindAll([](const BoardItemPtr& item) {
        const auto& items = *MergeDataManager::Instance();
        return item && item->IsFree() && item->giftCd <= 0
            && items.GetCollectConfig(item->groupId, item->mergeLevel)
            && item->mergeLevel >= items.GetGroupMaxLevel(item->groupId);
    });
}

int MergeHints::GetFromContainer(int mergeId)
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const std::vector<int> sources = MergeDataManager::Instance()->GetFromList(group, level, true);
    return sources.empty() ? -1 : ItemGroup::Of(sources.front());
}

MergeHints::Cells MergeHints::GetTipPosition(int mergeId) const
{
    std::vector<int> asked;
    for (int wanted = mergeId;;) {
        const int producer = GetFromContainer(wanted);
        // Producers may make each other.
        if (producer == -1 || Contains(asked, producer))
            return {};
        asked.push_back(producer);
        Cells cells = GetCanProductPos(producer);
        std::ranges::copy(FindLowerLevels(wanted), std::back_inserter(cells));
        if (cells.empty())
            cells = GetLockContainerPos(producer);
        if (!cells.empty())
            return cells;
        wanted = MergeDataManager::GetMergeId(producer, 0);
    }
}

// Lower levels of the item's chain that can be merged towards it.
MergeHints::Cells MergeHints::FindLowerLevels(int mergeId) const
{
    Cells found;
    const auto [group, itemLevel] = MergeDataManager::ParseMergeId(mergeId);
    for (int level = 0; level < itemLevel; ++level) {
        const Cells cells = board.GetMergeItemPos(group, level);
        const bool hasFree = std::ranges::any_of(
            cells, [this](Position cell) { return board.GetMergeItem(cell)->IsFree(); });
        if (cells.size() >= 2 && hasFree)
            found.insert(found.end(), cells.begin(), cells.end());
    }
    return found;
}

MergeHints::Cells MergeHints::GetCanProductPos(int group) const
{
    const auto makes = [](const BoardItem& item) {
        return MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel) != nullptr;
    };
    Cells found;
    for (int level = MergeDataManager::Instance()->GetGroupMaxLevel(group); level >= 0; --level)
        for (const Position cell : board.GetMergeItemPos(group, level))
            if (const BoardItemPtr item = board.GetMergeItem(cell); item->IsFree() && makes(*item))
                found.push_back(cell);

    const auto* basket = board.userMergeData->GetContainerBag(group);
    if (basket
        && std::ranges::any_of(basket->mergeItemList, [&](const BoardItemPtr& item) { return makes(*item); }))
        std::ranges::copy(board.userMergeData->mergeItems.FindAll([group](const BoardItemPtr& item) {
            return item && item->containerBagGroupId == group;
        }),
            std::back_inserter(found));
    return found;
}

// Idle producers that would give something once they are merged into one.
MergeHints::Cells MergeHints::GetLockContainerPos(int group) const
{
    Cells found;
    std::uint64_t units = 0; // a level counts as many as it took to merge it
    for (int level = MergeDataManager::Instance()->GetGroupMaxLevel(group); level >= 0; --level)
        for (const Position cell : board.GetMergeItemPos(group, level))
            if (board.GetMergeItem(cell)->containerCdPart.empty()) {
                found.push_back(cell);
                units += std::uint64_t { 1 } << level;
            }
    const int reachable = std::bit_width(units) - 1;
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(group, reachable);
    const bool gives = config
        && (config->times > 0 || config->autoTimes > 0 || !config->products.empty()
            || !config->autoProducts.empty());
    return gives ? found : Cells {};
}
