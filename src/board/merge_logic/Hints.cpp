/*
 * Searches the board for what is worth pointing out: pairs to merge, producers and gifts to tap,
 * resources at their top level, and the way to a wanted item. GetMergeItemPos collects the pairs
 * that unlock something first and then the free twins. GetTipPosition goes from a wanted item back
 * through its producers until some cells turn up. These searches change nothing; only the
 * same-item effect at the end keeps state, which HideSameItemEffect has to reset. Dividing a merge
 * id by 100 gives its group.
 */
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/HeartManager.h"
#include "engine/core/Contains.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <bit>

namespace {
constexpr int LastLockHintLevel = 5; // higher players free locked items without a hint
}

bool MergeLogic::IsContainerGroup(int group) const
{
    const auto& items = *MergeDataManager::Instance();
    for (int level = items.GetGroupMaxLevel(group); level >= 1; --level)
        if (items.GetContainerConfig(group, level))
            return true;
    return false;
}

MergeLogic::CellPairs MergeLogic::GetMergeItemPos(bool onlyContainer) const
{
    // Ids that already have a pair with a locked twin, so that the loop below doesn't offer them
    // twice.
    std::vector<int> used;
    CellPairs pairs = FindUnlockPairs(onlyContainer, used);
    for (const auto& [mergeId, count] : dictItemCount) {
        if (count < 2 || Contains(used, mergeId) || !IsMergeHint(mergeId, onlyContainer))
            continue;
        // The count alone doesn't settle it: the twins must be free and not opened gifts, so they
        // are looked up on the board and counted again. However many there are, an id gives one
        // pair.
        const Cells twins = userMergeData->mergeItems.FindAll([this, id = mergeId](const ItemPtr& item) {
            return item && item->Id() == id && item->IsFree() && !IsOpenedGift(*item);
        });
        if (twins.size() >= 2)
            pairs.emplace_back(twins[0], twins[1]);
    }
    return pairs;
}

// Free items whose twin is weakly locked, for players who are still learning.
MergeLogic::CellPairs MergeLogic::FindUnlockPairs(bool onlyContainer, std::vector<int>& used) const
{
    CellPairs pairs;
    if (LocalUser::Current().mergeLevel > LastLockHintLevel)
        return pairs;
    for (const auto& [mergeId, count] : dictItemCount) {
        if (!IsMergeHint(mergeId, onlyContainer))
            continue;
        // Only the weak lock is accepted here; an item under another lock is no partner for a
        // pair.
        const Position locked
            = userMergeData->mergeItems.FindFirst([this, id = mergeId](const ItemPtr& item) {
                  return item && item->Id() == id && item->GetLockType() == UserMergeData::LockType::WeakLock
                      && !IsOpenedGift(*item);
              });
        const Cells free = FindAllItemPos(mergeId, false);
        if (!locked.IsAvailable() || free.empty())
            continue;
        // The free item comes first in the pair and the locked one second.
        pairs.emplace_back(free.front(), locked);
        used.push_back(mergeId);
    }
    return pairs;
}

// Spare items that an order wants may be all that can make room on a full board.
bool MergeLogic::IsSpare(int mergeId) const
{
    const int* count = dictItemCount.Find(mergeId);
    // With more than 2, a merge of two still leaves one for the order. While a cell is empty,
    // nothing counts as spare.
    return count && *count > 2 && !HasEmptyPos();
}

// Whether merging the item is good advice: no order wants it, and it has a next level.
bool MergeLogic::IsMergeHint(int mergeId, bool onlyContainer) const
{
    const auto& items = *MergeDataManager::Instance();
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const bool isWanted = CanCollect(mergeId) || CanFinishTask(mergeId);
    return (!isWanted || IsSpare(mergeId)) && items.IsAvailableItem(mergeId)
        && level < items.GetGroupMaxLevel(group) && (!onlyContainer || IsContainerGroup(group));
}

bool MergeLogic::IsOpenedGift(const Item& item) const
{
    // A gift whose countdown runs passes too, since UnlockGift clears giftLock at the start.
    return !item.giftLock && MergeDataManager::Instance()->GetGiftConfig(item.groupId, item.mergeLevel);
}

MergeLogic::Cells MergeLogic::GetContainerHelpPos(bool onlyTask) const
{
    if (HeartManager::HeartCount() == 0)
        return {};
    const std::vector<int> wanted = onlyTask ? MissingGroups() : std::vector<int> {};
    // Looks through products only; what a producer makes by itself, in autoProducts, doesn't
    // count.
    const auto gives = [&wanted](const Item& producer) {
        const auto* config
            = MergeDataManager::Instance()->GetContainerConfig(producer.groupId, producer.mergeLevel);
        return config
            && std::ranges::any_of(config->products, [&wanted](const MergeData::ProductItem& product) {
                   return Contains(wanted, product.mergeId / 100);
               });
    };
    Cells cells;
    std::vector<int> seen;
    for (const Position cell : BoardCells) {
        const ItemPtr item = GetAreaItem(cell);
        // One cell stands for all producers of the same id, and it is the first that is free and
        // has a charge. An idle one is not marked as seen, so a charged twin further on can still
        // be found.
        if (!item || !item->IsFree() || !item->HasCharge() || Contains(seen, item->Id()))
            continue;
        // Marked even if it gives nothing wanted: a twin has the same config and would get the
        // same answer.
        seen.push_back(item->Id());
        if (!onlyTask || gives(*item))
            cells.push_back(cell);
    }
    return cells;
}

// The chains that the first orders lack something of. Three are enough, but an order that takes them past
// three lets all later orders in as well.
std::vector<int> MergeLogic::MissingGroups() const
{
    constexpr std::size_t Enough = 3;
    std::vector<int> groups;
    if (const auto* orders = MergeTaskManager::Instance())
        for (const TaskItemPtr& order : orders->currentTasks) {
            if (groups.size() == Enough)
                break;
            for (const MergeTask::CollectItem& wanted : order->collects) {
                if (GetAreaItemCount(wanted) >= wanted.count)
                    break;
                if (!Contains(groups, wanted.mergeId / 100))
                    groups.push_back(wanted.mergeId / 100);
            }
        }
    return groups;
}

MergeLogic::Cells MergeLogic::GetGiftHelpPos() const
{
    // GiftProduce needs an empty cell for a product, so on a full board a gift is no help.
    if (!HasEmptyPos())
        return {};
    // Looked up once for the whole search. While another gift counts down, StartUnlockGift would
    // refuse a locked one, so only open gifts are left to show.
    const bool canUnlock = !HasUnlockingGift();
    return userMergeData->mergeItems.FindAll([canUnlock](const ItemPtr& item) {
        return item && item->IsFree() && item->giftCd <= 0 && (!item->giftLock || canUnlock)
            && MergeDataManager::Instance()->GetGiftConfig(item->groupId, item->mergeLevel);
    });
}

MergeLogic::Cells MergeLogic::GetMaxLevelResourcePos() const
{
    return userMergeData->mergeItems.FindAll([](const ItemPtr& item) {
        const auto& items = *MergeDataManager::Instance();
        return item && item->IsFree() && item->giftCd <= 0
            && items.GetCollectConfig(item->groupId, item->mergeLevel)
            && item->mergeLevel >= items.GetGroupMaxLevel(item->groupId);
    });
}

int MergeLogic::GetFromContainer(int mergeId) const
{
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    const std::vector<int> sources = MergeDataManager::Instance()->GetFromList(group, level, true);
    // Only the first source is followed, and -1 means that no producer makes the item.
    return sources.empty() ? -1 : sources.front() / 100;
}

MergeLogic::Cells MergeLogic::GetTipPosition(int mergeId) const
{
    std::vector<int> asked;
    for (int wanted = mergeId;;) {
        const int producer = GetFromContainer(wanted);
        // Producers may make each other.
        if (producer == -1 || Contains(asked, producer))
            return {};
        // A round either adds a new producer to the list or ends the search, so the loop can't go
        // on for ever.
        asked.push_back(producer);
        Cells cells = GetCanProductPos(producer);
        std::ranges::copy(FindLowerLevels(wanted), std::back_inserter(cells));
        // Producers that still have to be merged are the last resort, tried when neither a working
        // producer nor a lower level was found.
        if (cells.empty())
            cells = GetLockContainerPos(producer);
        if (!cells.empty())
            return cells;
        // Now the producer itself is what is wanted, from its lowest level. If producer 7 is
        // nowhere to be found, the next round asks which group makes 700.
        wanted = MergeDataManager::GetMergeId(producer, 0);
    }
}

// Lower levels of the item's chain that can be merged towards it.
MergeLogic::Cells MergeLogic::FindLowerLevels(int mergeId) const
{
    Cells found;
    const auto [group, itemLevel] = MergeDataManager::ParseMergeId(mergeId);
    for (int level = 0; level < itemLevel; ++level) {
        const Cells cells = GetMergeItemPos(group, level);
        // One free item is enough, as it can be dragged onto a twin that is locked. Two locked
        // ones can't be brought together.
        const bool hasFree
            = std::ranges::any_of(cells, [this](Position cell) { return GetMergeItem(cell)->IsFree(); });
        if (cells.size() >= 2 && hasFree)
            found.insert(found.end(), cells.begin(), cells.end());
    }
    return found;
}

MergeLogic::Cells MergeLogic::GetCanProductPos(int group) const
{
    const auto makes = [](const Item& item) {
        return MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel) != nullptr;
    };
    Cells found;
    // From the top level down, so the cells of the highest producers come first in the list.
    for (int level = MergeDataManager::Instance()->GetGroupMaxLevel(group); level >= 0; --level)
        for (const Position cell : GetMergeItemPos(group, level))
            if (const ItemPtr item = GetMergeItem(cell); item->IsFree() && makes(*item))
                found.push_back(cell);

    const auto* basket = userMergeData->GetContainerBag(group);
    // Producers in a basket have no cells of their own. If at least one of them can produce, the
    // cells that show the basket are given instead.
    if (basket
        && std::ranges::any_of(basket->mergeItemList, [&](const ItemPtr& item) { return makes(*item); }))
        std::ranges::copy(userMergeData->mergeItems.FindAll([group](const ItemPtr& item) {
            return item && item->containerBagGroupId == group;
        }),
            std::back_inserter(found));
    return found;
}

// Idle producers that would give something once they are merged into one.
MergeLogic::Cells MergeLogic::GetLockContainerPos(int group) const
{
    Cells found;
    std::uint64_t units = 0; // a level counts as many as it took to merge it
    for (int level = MergeDataManager::Instance()->GetGroupMaxLevel(group); level >= 0; --level)
        for (const Position cell : GetMergeItemPos(group, level))
            if (GetMergeItem(cell)->containerCdPart.empty()) {
                found.push_back(cell);
                units += std::uint64_t { 1 } << level;
            }
    // Two of a level make one of the next, so the highest bit of the sum is the level that can be
    // reached. Two of level 1 and one of level 0 make 2 + 2 + 1 = 5 units, bit_width gives 3, and
    // level 2 is reachable. Without units the result is -1, and found is empty in either case.
    const int reachable = std::bit_width(units) - 1;
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(group, reachable);
    // A config alone isn't enough: the reachable level must also have charges or products, tapped
    // or automatic.
    const bool gives = config
        && (config->times > 0 || config->autoTimes > 0 || !config->products.empty()
            || !config->autoProducts.empty());
    return gives ? found : Cells {};
}

// While an item is dragged, its twins are marked.
void MergeLogic::StartSameItemEffectCountDown()
{
    constexpr double Delay = 0.01;
    // A negative time means that no countdown runs. Further calls during the same drag don't put
    // the effect off.
    if (sameItemEffectTime < 0)
        sameItemEffectTime = Clock::RealTime() + Delay;
}

void MergeLogic::ShowSameItemEffect()
{
    // A second call would overwrite sameEffectPos, and the effects already playing could no longer
    // be hidden.
    if (mergeScreen->IsFtueRunning() || showingSameItems)
        return;
    showingSameItems = true;
    sameEffectPos = GetSameMergeItemPos(selectPos);
    for (const Position cell : sameEffectPos)
        mergeView->PlayBlockEffect(cell, "Effect_MergeBlock_Help", false, false, nullptr);
}

void MergeLogic::HideSameItemEffect()
{
    sameItemEffectTime = -1;
    showingSameItems = false;
    // Hides the cells remembered when the effect was shown and doesn't search again, as the
    // selection or the board may have changed since.
    for (const Position cell : std::exchange(sameEffectPos, {}))
        mergeView->HideBlockEffect(cell);
}

MergeLogic::Cells MergeLogic::GetSameMergeItemPos(Position cell) const
{
    const ItemPtr dragged = GetMergeItem(cell);
    if (!dragged || dragged->lockLevel > 1
        || dragged->mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(dragged->groupId))
        return {};
    // Pointers are compared to leave out the dragged item itself, which has the same id as its
    // twins.
    return userMergeData->mergeItems.FindAll([&dragged](const ItemPtr& item) {
        return item && item != dragged && item->Id() == dragged->Id() && item->IsFree();
    });
}
