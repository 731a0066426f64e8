/*
 * Brings saved data in line with the items the game knows now. What is unknown isn't thrown away
 * but waits in unknownItems with the place it came from, and CheckUserData tries to put it back
 * before it checks the cells, the baskets and the reward queue. Unknown contents of gifts and
 * refills are treated the same way. The rest finds or replaces baskets, tells whether a group is
 * owned somewhere, and rolls the contents of producers again when that is asked for.
 */
#include "board/UserMergeData.h"
#include "economy/ContainerStoreManager.h"
#include "engine/core/Contains.h"
#include "framework/GameDebug.h"
#include "merging/ItemGroups.h"
#include "merging/KnownItems.h"
#include "merging/MergeDataManager.h"
#include "sdk/ThinkingAnalyticsUtils.h"
#include "shell/Edition.h"

#include <algorithm>
#include <functional>

namespace {
constexpr const char* TAG = "UserMergeData";

// Chains that were replaced by others.
struct Replacement {
    int oldGroup, newGroup;
};
constexpr std::array Replacements { Replacement { 14, 28 }, Replacement { 16, 4 } };

BoardItemPtr ItemOf(UserMergeData::RewardItem reward)
{
    // Makes an item of a queued reward, so that rewards pass the same checks as items on the
    // board.
    const BoardItemPtr item = BoardItem::Of(reward.mergeId);
    item->products = std::move(reward.products);
    item->ownLevel = reward.ownLevel;
    return item;
}

// Two chains that no longer produce anything.
void CheckFormerProducer(UserMergeData::MergeItem& item)
{
    // Emptied just where the config is gone; a level that still has one keeps its charge.
    if ((item.groupId == 13 || item.groupId == 18)
        && !MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel))
        item.products.clear();
}

// What is locked comes free by a twin: of a gift, an unopened one; at the top of its chain, none.
void KeepFreeable(UserMergeData::MergeItem& item)
{
    if (item.lockLevel <= 0)
        return;
    const auto& items = *MergeDataManager::Instance();
    // Sets the gift lock as on an unopened gift, so that the two match.
    if (const auto* gift = items.GetGiftConfig(item.groupId, item.mergeLevel))
        item.giftLock = gift->lockTime > 0;
    if (item.mergeLevel == items.GetGroupMaxLevel(item.groupId))
        item.lockLevel = 0;
}

void ReplaceGroup(UserMergeData::MergeItem& item, Position cell)
{
    // Goes on after a hit. No new group in the table is also an old one, so an item is replaced at
    // most once; an entry that breaks this would make the result depend on the order of the table.
    for (const auto& [oldGroup, newGroup] : Replacements) {
        if (item.groupId != oldGroup)
            continue;
        item.groupId = newGroup;
        GameDebug::Log(TAG, "Pos({},{}).平替元素 group:{} => {}", cell.x, cell.y, oldGroup, newGroup);
    }
}
}

void UserMergeData::CheckUserData()
{
    // Comes first, so that what returns to a cell or a basket passes the checks below like
    // everything else.
    PutBackKnownItems();
    for (const Position cell : BoardCells) {
        CheckCell(cell, false);
        CheckCell(cell, true);
        RepairBagLock(cell);
    }
    // The order matters: a basket that loses its last producer here needs no place on the board in
    // the next step. The reward queue comes last because the steps before may add to it.
    CheckBaskets();
    CheckBusketExist();
    CheckRewardItems();
}

void UserMergeData::PutBackKnownItems()
{
    // A gift is there again before what it held.
    std::ranges::stable_partition(
        unknownItems, [](const UnknownItem& waiting) { return waiting.place != UnknownItem::Place::Gift; });
    // Taken out of the member first, since the loop adds to unknownItems again whatever is still
    // unknown.
    for (const UnknownItem& waiting : std::exchange(unknownItems, {})) {
        if (!waiting.item)
            continue;
        if (KnownItems::Fit(*waiting.item))
            PutBack(waiting);
        else
            unknownItems.push_back(waiting);
    }
}

// A producer comes back rested. What a refill brought is handed out first, as before.
UserMergeData::RewardItem UserMergeData::RewardItem::Of(const MergeItem& item)
{
    // Works on a copy, so the item itself keeps its cooldowns and charge.
    MergeItem rested = item;
    rested.containerCdPart.clear();
    rested.TopUpCharge();
    // A reward has one list for both stocks; refills go in front, which keeps the order in which
    // TakeProduct would hand them out.
    RewardItem reward { item.Id(), rested.refillProducts, item.ownLevel };
    reward.products.insert(reward.products.end(), rested.products.begin(), rested.products.end());
    return reward;
}

// To where it was, or else through the reward queue.
void UserMergeData::PutBack(const UnknownItem& known)
{
    using enum UnknownItem::Place;
    if (known.place == Gift)
        return PutBackPresents(known);
    // For a basket, x holds its group and not a column, as CheckBaskets stores it.
    ContainerBag* basket = known.place == Basket ? GetContainerBag(known.cell.x) : nullptr;
    ArrayMergeItem* grid = known.place == Board ? &mergeItems : known.place == Bag ? &bagItems : nullptr;
    // A cell with group -1 counts as free, because CheckCell would empty it anyway. A missing
    // basket, an occupied cell or the place Queue all lead to the reward queue.
    const auto isFree = [](const MergeItemPtr& item) { return !item || item->groupId == -1; };
    if (basket)
        basket->mergeItemList.push_back(known.item);
    else if (grid && grid->Contains(known.cell) && isFree((*grid)[known.cell]))
        (*grid)[known.cell] = known.item;
    else
        rewardItems.push_back(RewardItem::Of(*known.item));
}

// In place of those that stand in, wherever that gift is now. Once it is opened, each comes by itself.
void UserMergeData::PutBackPresents(const UnknownItem& gift)
{
    const auto takeBack = [&gift](int mergeId, std::vector<int>& presents) {
        const bool isThere = mergeId == gift.item->Id() && presents == gift.standIns;
        if (isThere)
            presents = gift.item->products;
        return isThere;
    };
    // The first match ends the search, so of two equal gifts one gets the presents and the other
    // waits for its own entry.
    for (const ArrayMergeItem* grid : { &mergeItems, &bagItems })
        for (const MergeItemPtr& item : grid->Values())
            if (item && takeBack(item->Id(), item->products))
                return;
    for (RewardItem& reward : rewardItems)
        if (takeBack(reward.mergeId, reward.products))
            return;
    for (const int present : gift.item->products)
        rewardItems.push_back({ present, {} });
}

void UserMergeData::SetAside(UnknownItem::Place place, Position cell, MergeItemPtr item)
{
    GameDebug::Log(TAG, "游戏区保存的元素已经被删除 group:{} level:{}", item->groupId, item->mergeLevel);
    // An id below 0 names no item that could come back, so it is just logged.
    if (item->Id() >= 0)
        unknownItems.push_back({ place, cell, std::move(item) });
}

void UserMergeData::CheckCell(Position cell, bool inBag)
{
    // A reference to the cell, so setting it to null empties the cell itself.
    MergeItemPtr& item = (inBag ? bagItems : mergeItems)[cell];
    if (!item)
        return;
    if (item->groupId == -1) {
        item = nullptr; // an empty cell, or a bubble: those don't last
        return;
    }
    if (!KnownItems::Fit(*item)) {
        SetAside(
            inBag ? UnknownItem::Place::Bag : UnknownItem::Place::Board, cell, std::exchange(item, nullptr));
        return;
    }
    const int mergeId = item->Id();
    CheckFormerProducer(*item);
    // Comes before KeepFreeable, as the new chain may have another top level.
    if (Edition::ReplacesRetiredItems())
        ReplaceGroup(*item, cell);
    KeepFreeable(*item);
    // Follows KeepFreeable, which may just have freed the item. Lock level 0 is recorded as state
    // 2 and level 1 as state 1; higher levels and items in the bag aren't recorded here.
    if (!inBag && (item->lockLevel == 0 || item->lockLevel == 1)) {
        RaiseMergedInfo(mergeId, item->lockLevel == 0 ? 2 : 1);
        ThinkingAnalyticsUtils::CheckUnlockChain(item->groupId);
        ThinkingAnalyticsUtils::CheckUnlockContainer(mergeId);
        ThinkingAnalyticsUtils::CheckUnlockBook(mergeId);
    }
    CheckContents(*item);
    item->TopUpCharge();
}

// What an item holds may be unknown, too.
void UserMergeData::CheckContents(MergeItem& item)
{
    // The presents of a gift need care of their own, because a gift left empty would have nothing
    // to give when opened.
    if (MergeDataManager::Instance()->GetGiftConfig(item.groupId, item.mergeLevel))
        CheckPresents(item.Id(), item.products);
    SetAsideUnknown(item.refillProducts);
    KnownItems::DropOthersIn(item);
    if (!item.HasCharge())
        item.TopUpCharge(); // nothing else would
}

// A gift's usual presents stand in when none is known.
void UserMergeData::CheckPresents(int holder, std::vector<int>& presents)
{
    const auto* gift
        = MergeDataManager::Instance()->GetGiftConfig(ItemGroup::Of(holder), ItemGroup::LevelOf(holder));
    // One known present is enough for the gift to keep it, while the unknown ones wait singly. The
    // presents are replaced as a whole when not one of them is known.
    if (!gift || presents.empty()
        || std::ranges::any_of(presents, [](int id) { return KnownItems::Has(id); }))
        return SetAsideUnknown(presents);
    // Swaps the lists: the gift now holds its usual presents, and own carries the original ones.
    const MergeItemPtr own
        = ItemOf({ holder, std::exchange(presents, MergeDataManager::GetGiftProducts(*gift)) });
    unknownItems.push_back({ UnknownItem::Place::Gift, {}, own, presents });
}

// Each comes back by itself.
void UserMergeData::SetAsideUnknown(std::vector<int>& mergeIds)
{
    // Before DropOthers, which would leave nothing to set aside. An id that occurs twice gets two
    // entries.
    for (const int mergeId : mergeIds)
        if (!KnownItems::Has(mergeId))
            SetAside(UnknownItem::Place::Queue, {}, BoardItem::Of(mergeId));
    KnownItems::DropOthers(mergeIds);
}

void UserMergeData::RaiseMergedInfo(int mergeId, int state)
{
    // A missing entry starts at 0. Taking the larger value means that a later check can't lower
    // what was reached before.
    int& known = mergedInfos[mergeId];
    known = std::max(known, state);
}

// Cells that are bought open at once; one that was paid for and stayed locked is an old version's mistake.
void UserMergeData::RepairBagLock(Position cell)
{
    using enum MergeBagConfig::UnlockType;
    const auto type = MergeDataManager::Instance()->GetBagLockItem(cell)->unlockType;
    // All must hold to count as a mistake: the cell is still locked, has progress, and is of a
    // kind bought with money or coins.
    if (bagLockInfos[cell] <= 0 || bagProgress[cell] <= 0 || (type != ByMoney && type != ByCoin))
        return;
    bagLockInfos[cell] = 0;
    // Opening a cell also uncovers those beside it, so the repair has to do the same.
    RevealBagNeighbours(cell);
}

std::vector<Position> UserMergeData::RevealBagNeighbours(Position cell)
{
    std::vector<Position> revealed;
    for (const TDirection direction : SideDirections) {
        const Position neighbour = cell.GoTo(direction);
        // Lock values 2, 1 and 0 around a cell become 1, 1 and 0, and just the first is reported
        // as revealed. Places outside the bag are skipped.
        if (!bagLockInfos.Contains(neighbour) || bagLockInfos[neighbour] <= 1)
            continue;
        bagLockInfos[neighbour] = 1;
        revealed.push_back(neighbour);
    }
    return revealed;
}

void UserMergeData::CheckBaskets()
{
    for (ContainerBag& bag : containerBag) {
        // A producer that is set aside leaves a null behind, because erasing inside the loop would
        // upset it. The nulls go afterwards, so the other methods can rely on real pointers.
        for (MergeItemPtr& producer : bag.mergeItemList)
            if (KnownItems::Fit(*producer))
                CheckContents(*producer);
            else
                SetAside(UnknownItem::Place::Basket, { bag.bagGroupId, 0 }, std::exchange(producer, nullptr));
        std::erase(bag.mergeItemList, nullptr);
    }
}

void UserMergeData::CheckRewardItems()
{
    // The queue is emptied and built again, since CheckPresents and the line that keeps a reward
    // may write while this loop runs.
    for (RewardItem& reward : std::exchange(rewardItems, {})) {
        // The level stays: a level 3 item of group 14 becomes level 3 of group 28. Done before the
        // check, which then judges the new chain.
        for (const auto& [oldGroup, newGroup] : Replacements)
            if (ItemGroup::Of(reward.mergeId) == oldGroup)
                reward.mergeId = MergeDataManager::GetMergeId(newGroup, ItemGroup::LevelOf(reward.mergeId));
        const MergeItemPtr item = ItemOf(std::move(reward));
        if (KnownItems::Fit(*item)) {
            CheckPresents(item->Id(), item->products);
            rewardItems.push_back({ item->Id(), std::move(item->products), item->ownLevel });
        } else
            SetAside(UnknownItem::Place::Queue, {}, item);
    }
}

void UserMergeData::CheckBusketExist()
{
    const auto* store = ContainerStoreManager::Instance();
    for (const ContainerBag& bag : containerBag) {
        if (bag.mergeItemList.empty())
            continue;
        // A basket that waits in the store isn't lost, and putting another on the board would
        // double it.
        const bool isInStore = store && store->IsActive()
            && store->GetItemState(bag.bagGroupId) == ContainerStoreManager::ItemState::InStore;
        if (!HasBasket(bag.bagGroupId) && !isInStore)
            PutBackBasket(bag.bagGroupId);
        // Done for baskets in place, too, as CheckCell sees just the basket and not its producers.
        for (const MergeItemPtr& producer : bag.mergeItemList)
            RaiseMergedInfo(producer->Id(), 2);
    }
}

// On an empty cell, or in the place of a plain item, which then waits in the reward queue.
void UserMergeData::PutBackBasket(int bagGroupId)
{
    // The second search runs when no cell is empty, which is why its lambda can do without a null
    // check.
    auto place = std::ranges::find(mergeItems.Values(), nullptr);
    if (place == mergeItems.Values().end())
        place = std::ranges::find_if(mergeItems.Values(), [](const MergeItemPtr& item) {
            return item->IsFree() && item->GetMergeItemType() == MergeItemType::Normal;
        });
    // With neither an empty cell nor a plain item the basket stays away; its producers remain in
    // their list, and the next check tries again.
    if (place == mergeItems.Values().end())
        return;
    // The id is enough, because an item of the Normal kind holds no products or cooldowns. It goes
    // to the front of the queue.
    if (*place)
        rewardItems.insert(rewardItems.begin(), { (*place)->Id(), {} });
    *place = std::make_shared<MergeItem>();
    (*place)->groupId = ItemGroup::Basket;
    (*place)->containerBagGroupId = bagGroupId;
}

UserMergeData::ContainerBag* UserMergeData::GetContainerBag(int bagGroupId)
{
    // Points into containerBag, so changes made through it reach the saved data.
    auto found = std::ranges::find(containerBag, bagGroupId, &ContainerBag::bagGroupId);
    return found == containerBag.end() ? nullptr : &*found;
}

bool UserMergeData::HasBasket(int bagGroupId) const
{
    // Looks at the board alone, not at the bag.
    return std::ranges::any_of(mergeItems.Values(), [bagGroupId](const MergeItemPtr& item) {
        return item && item->groupId == ItemGroup::Basket && item->containerBagGroupId == bagGroupId;
    });
}

bool UserMergeData::HasAnyOf(const std::vector<int>& groups) const
{
    // Matches the group at whatever level.
    const auto isWanted = [&groups](int mergeId) { return Contains(groups, ItemGroup::Of(mergeId)); };
    const auto hasAny = [&isWanted](const MergeItemPtr& item) {
        return item && (isWanted(item->Id()) || std::ranges::any_of(item->products, isWanted));
    };
    // Items that wait in unknownItems count as owned, as do those in baskets and in the reward
    // queue.
    return std::ranges::any_of(mergeItems.Values(), hasAny) || std::ranges::any_of(bagItems.Values(), hasAny)
        || std::ranges::any_of(unknownItems, hasAny, &UnknownItem::item)
        || std::ranges::any_of(containerBag,
            [&hasAny](const ContainerBag& bag) { return std::ranges::any_of(bag.mergeItemList, hasAny); })
        || std::ranges::any_of(rewardItems, [&isWanted](const RewardItem& reward) {
               return isWanted(reward.mergeId) || std::ranges::any_of(reward.products, isWanted);
           });
}

void UserMergeData::RefeshAllContainer()
{
    // The list holds copies of the pointers, so the items on the board and in the bag are
    // themselves changed.
    for (const Position cell : BoardCells)
        for (const MergeItemPtr& item : { mergeItems[cell], bagItems[cell] }) {
            if (!item)
                continue;
            // A basket has no charge of its own; its producers are reached through its group.
            if (item->groupId != ItemGroup::Basket)
                RollAnew(*item);
            else if (const ContainerBag* bag = GetContainerBag(item->containerBagGroupId))
                for (const MergeItemPtr& producer : bag->mergeItemList)
                    RollAnew(*producer);
        }
}

void UserMergeData::RollAnew(MergeItem& item)
{
    const auto* config = MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
    if (!config)
        return;
    // Cleared before the rolls, or old products would come out first. The refills and the charge
    // then draw from the same new list.
    item.prepareProducts.clear();
    // The number is kept and the contents are new: 2 refills remain 2, whatever they were.
    const auto refills = static_cast<int>(std::exchange(item.refillProducts, {}).size());
    item.FillContainerByItem(refills);
    const auto charge = static_cast<int>(std::exchange(item.products, {}).size());
    // The charge is held to times, so 14 products with times 10 become 10. Refills have no such
    // limit.
    item.FillContainerByCount(std::min(charge, config->times));
}
