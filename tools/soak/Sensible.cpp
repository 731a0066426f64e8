// What a sensible player does.

#include "board/MergeTaskManager.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/MergeBaseSettingData.h"
#include "economy/SpContainerTaskManager.h"
#include "economy/StarTaxManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "merging/GameRandom.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"
#include "soak/HeadlessGame.h"
#include "soak/TirelessPlayer.h"

#include <algorithm>
#include <cmath>

namespace {
// TakeReward and OpenGift stop when no more than this many cells are empty, so they act from four
// empty cells up. CollectResource uses twice the number.
constexpr int WorkingRoom = 3; // empty cells that a player likes to keep
constexpr double PatienceSeconds = 60; // for a producer; then he goes away

// The player has got what it begins with.
bool HasPinataBegun()
{
    // True from the first container on, and still true when one is finished and no other is
    // current. No event, or one that waits to start, counts as not begun. ServeOrder compares the
    // answer before and after an order.
    const auto* event = SpContainerTaskManager::Instance();
    return event && !event->taskData.waittingStart
        && (event->taskData.currentSpContainer != SpContainer::None
            || !event->taskData.finishedContainers.empty());
}

// How many of an item the orders want together.
int Wanted(int mergeId)
{
    // Each entry of an order's list counts as one, so an order that lists an item twice adds two.
    // The result covers all current orders, not just one.
    int count = 0;
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
        count += static_cast<int>(
            std::ranges::count(order->collects, mergeId, &MergeTask::CollectItem::mergeId));
    return count;
}
}

// Null for an item without a container entry at its level; callers use that as the test for
// whether something is a producer at all.
const MergeData::ContainerItem* TirelessPlayer::ProducerOf(const Item& item)
{
    return MergeDataManager::Instance()->GetContainerConfig(item.groupId, item.mergeLevel);
}

// For a basket this is the item that the basket hands out, not the basket itself; an empty cell
// gives null. BestProducer chooses by it and TapProducer predicts from it, so both must go through
// here to speak of the same item.
UserMergeData::MergeItemPtr TirelessPlayer::TappedItem(Position cell)
{
    const ItemPtr item = Board().GetAreaItem(cell);
    auto* basket = item ? Board().userMergeData->GetContainerBag(item->containerBagGroupId) : nullptr;
    return basket ? basket->GetItem() : item;
}

// Serves the first order that the board can fill, and one order at most. Everything that the board
// should gain or lose is told to the checker before FinishTask changes it.
bool TirelessPlayer::ServeOrder()
{
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks) {
        // Compares the stock with how often the same item stands in this order. If an order lists
        // an item twice, one copy on the board would satisfy each entry taken alone, but here both
        // entries ask for two.
        const bool isReady
            = std::ranges::all_of(order->collects, [&order](const MergeTask::CollectItem& wanted) {
                  return Board().GetAreaItemCount(wanted.mergeId) >= std::ranges::count(
                             order->collects, wanted.mergeId, &MergeTask::CollectItem::mergeId);
              });
        if (!isReady)
            continue;
        // The loop variable refers into the list of current orders, which finishing one may
        // change. This copy of the pointer keeps the order usable until the end.
        const TaskItemPtr served = order;
        for (const MergeTask::CollectItem& wanted : served->collects)
            checker.Expect(wanted.mergeId, -1);
        for (const MergeReward& reward : served->rewards)
            if (reward.type == MergeReward::RewardType::MergeItem)
                checker.Expect(reward.mergeId, reward.count);
        ExpectPinata(*served);
        // Has to be read before the order is finished: the wand is expected only if this very
        // order makes the answer go from false to true.
        const bool hadPinata = HasPinataBegun();
        Board().FinishTask(served);
        if (!hadPinata && HasPinataBegun())
            checker.Expect(SpContainerSettingData::Get(SpContainer::Pinata)->magicWandId);
        diary.Serve();
        return true;
    }
    return false;
}

// What the piñata drops at this order; with the last one, its items become surprises.
void TirelessPlayer::ExpectPinata(const MergeTask::TaskItem& order)
{
    const auto* event = SpContainerTaskManager::Instance();
    const auto* config = SpContainerSettingData::Get(SpContainer::Pinata);
    if (!event || order.type != MergeTask::TaskType::SpContainer)
        return;
    // The number of rewards already received is also the index of the next target. An order of
    // this type needs a target that is still open, since at() throws when the index is past the
    // end.
    const std::size_t next = event->taskData.gotReward.size();
    // This runs before the order is finished, so one is added for it. With a target of 5 and 3
    // orders done, 5 > 4 and nothing drops yet; with 4 done, 5 > 5 is false and the rewards are
    // expected.
    if (config->targets.at(next).finishCount > event->taskData.finishedTaskCount + 1)
        return;
    for (const MergeReward& reward : config->targets[next].rewards.mergeRewards)
        if (reward.type == MergeReward::RewardType::MergeItem)
            checker.Expect(reward.mergeId, reward.count);
    if (next + 1 == config->targets.size())
        checker.ExpectNoMoreOf(config->useGroupId);
}

// The first piece on offer that his stars pay for.
bool TirelessPlayer::BuildHome()
{
    LocalUser& user = LocalUser::Current();
    auto& rooms = *UserRoomManager::Instance();
    const int roomIndex = user.availableRoomIndex;
    for (const int id : rooms.GetCanBuildFurnituresId(roomIndex)) {
        const int price
            = UserRoomManager::GetPrice(*RoomManager::GetRoomByIndex(roomIndex)->GetFurniture(id));
        // A piece is unlocked only after UseStar has returned true. One that is too dear is passed
        // over, so a cheaper one later in the list can still be built.
        if (!user.UseStar(price, "BuildFurniture"))
            continue;
        rooms.UnlockFurniture(roomIndex, id);
        user.AddMergeExp(price * MergeBaseSettingData::Instance->StarToExp, "BuildFurniture", true);
        // Can only be asked after the unlocking, as the piece just built may be the one that
        // completes the room.
        if (rooms.IsFinishedRoom(roomIndex))
            FinishRoom(roomIndex);
        return true;
    }
    return false;
}

// Expects the room's items before they are handed out, then closes the room and opens the next.
// The index counts from 0 but the diary from 1, so index 0 is noted as room 1.
void TirelessPlayer::FinishRoom(int roomIndex)
{
    for (const MergeReward& reward : UserRoomManager::GetRoomReward(roomIndex))
        if (reward.type == MergeReward::RewardType::MergeItem)
            checker.Expect(reward.mergeId, reward.count);
    UserRoomManager::Instance()->FinishCurrentRoom(roomIndex);
    StarTaxManager::OnUnlockNewRoom();
    UserRoomManager::Instance()->UnlockNewRoom();
    diary.FinishRoom(roomIndex + 1);
}

// Drags a free copy on to a half open item of the same kind. Items of the highest level are left
// alone, as they have nothing to merge into.
bool TirelessPlayer::FreeLockedItem()
{
    const auto& items = *MergeDataManager::Instance();
    for (const Position cell : BoardCells) {
        const ItemPtr locked = Board().GetAreaItem(cell);
        // There must be strictly more copies than the orders want, because the merge uses some up:
        // with two wanted and two counted the item is skipped, with three it is tried.
        if (!locked || locked->lockLevel != 1 || locked->mergeLevel >= items.GetGroupMaxLevel(locked->groupId)
            || Board().GetAreaItemCount(locked->Id()) <= Wanted(locked->Id()))
            continue;
        const Position twin = AnyItem([&locked](const Item& item) {
            return item.Id() == locked->Id() && item.IsFree() && !item.IsRunningBubble();
        });
        if (!twin.IsAvailable())
            continue;
        // The drag alone proves nothing. The pointer taken before it still shows the old item, and
        // its lock level tells whether it was freed; if not, the search goes on with the next
        // cell.
        Drag(twin, cell);
        // Opened gifts don't merge.
        if (locked->lockLevel == 0)
            return true;
    }
    return false;
}

// Takes a random pair from the board's own hints. Only when there are none does it look for a
// surplus that can be merged without robbing an order.
bool TirelessPlayer::Merge()
{
    const auto& items = *MergeDataManager::Instance();
    MergeHints::CellPairs pairs = Board().hints.GetMergeItemPos(false);
    // More than the orders want is merged on, too.
    for (const Position cell : BoardCells) {
        // As soon as there is a pair, from the hints or from this loop, all further cells are
        // skipped, so the loop adds one pair at most. Gifts and items of the highest level are no
        // candidates.
        const ItemPtr item = Board().GetAreaItem(cell);
        if (!pairs.empty() || !item || !item->IsFree() || item->groupId < 0
            || item->mergeLevel >= items.GetGroupMaxLevel(item->groupId)
            || items.GetGiftConfig(item->groupId, item->mergeLevel))
            continue;
        const Position twin = AnyItem([&item](const Item& other) {
            return &other != item.get() && other.Id() == item->Id() && other.IsFree();
        });
        // The merge takes two copies away, and what is left must still cover the orders. With one
        // wanted there have to be three.
        if (twin.IsAvailable() && Board().GetAreaItemCount(item->Id()) >= Wanted(item->Id()) + 2)
            pairs.emplace_back(twin, cell);
    }
    if (pairs.empty())
        return false;
    const auto [from, to] = pairs[GameRandom::Range(0, static_cast<int>(pairs.size()))];
    // Read before the drag, which changes what lies in the source cell. Ids of neighbouring levels
    // differ by one, so a merge shows as the old id plus one in the target cell.
    const int before = Board().GetAreaItem(from)->Id();
    Drag(from, to);
    return Board().GetAreaItem(to)->Id() == before + 1;
}

bool TirelessPlayer::TakeReward()
{
    if (Board().GetRewardItemCount() == 0 || Board().GetEmptyAreaCount() <= WorkingRoom)
        return false;
    // Success is measured by the number of waiting rewards. If none has left the queue the move
    // counts as failed, and Play tries the next action instead of repeating this one.
    const int before = Board().GetRewardItemCount();
    Board().AddRewardToArea();
    return Board().GetRewardItemCount() < before;
}

bool TirelessPlayer::TakePassReward()
{
    // Goes up from level 0 and takes the first box that is handed over, one per call. The count in
    // the loop condition saves the search when nothing is waiting.
    auto& pass = *BattlePassManager::Instance();
    for (int lv = 0; pass.WaittingCollectRewardCount() > 0 && lv < BattlePassData::Levels; ++lv)
        if (const MergeRewards* box = pass.AcceptReward(lv, true)) {
            for (const MergeReward& reward : box->mergeRewards)
                if (reward.type == MergeReward::RewardType::MergeItem)
                    checker.Expect(reward.mergeId, reward.count);
            GameRewardManager::Instance()->Finished();
            return true;
        }
    return false;
}

// Of the day's challenges, and those of the ladder that are there for nothing. None of them holds items.
bool TirelessPlayer::TakeFreePresent()
{
    // One present per call, in a fixed order: the day's reward, then a late one, then the free
    // step of the ladder. What remains is taken by later moves.
    auto& week = *WeekChallengeManager::Instance();
    auto& ladder = *InfiniteRewardManager::Instance();
    if (week.CanGetDailyReward())
        week.GetDailyChallengeRewrad();
    else if (WeekChallengeManager::HasLateReward())
        WeekChallengeManager::GetLateReward();
    else if (InfiniteRewardManager::IsActive() && ladder.FreeReward())
        ladder.TakeReward();
    else
        return false;
    GameRewardManager::Instance()->Finished();
    return true;
}

bool TirelessPlayer::OpenGift()
{
    if (Board().GetEmptyAreaCount() <= WorkingRoom)
        return false;
    const MergeLogic::Cells gifts = Board().hints.GetGiftHelpPos();
    if (gifts.empty())
        return false;
    const ItemPtr gift = Board().GetAreaItem(gifts.front());
    // Unlocking works on the selected gift, as StartUnlockGift is given no cell. Its result
    // decides whether this was a move.
    if (gift->giftLock) {
        Select(gifts.front());
        return Board().StartUnlockGift();
    }
    if (gift->products.empty())
        return false;
    checker.Expect(gift->products.front());
    // Each tap is expected to bring out the front product, and the last one uses up the gift. Of
    // three products, only the third tap also expects the gift to go.
    if (gift->products.size() == 1)
        checker.Expect(gift->Id(), -1);
    Select(gifts.front());
    Tap(gifts.front());
    return true;
}

// The best ones at once, others when there is little room or no energy left.
bool TirelessPlayer::CollectResource()
{
    const auto& items = *MergeDataManager::Instance();
    // With six empty cells or fewer, or without hearts, any level will do. Otherwise only items of
    // the highest level are collected, and lower ones are left to merge.
    const bool isInNeed = Board().GetEmptyAreaCount() <= 2 * WorkingRoom || HeartManager::HeartCount() == 0;
    const Position cell = AnyItem([&](const Item& item) {
        return item.IsFree() && items.GetCollectConfig(item.groupId, item.mergeLevel)
            && (isInNeed || item.mergeLevel == items.GetGroupMaxLevel(item.groupId));
    });
    if (!cell.IsAvailable())
        return false;
    checker.Expect(Board().GetAreaItem(cell)->Id(), -1);
    DoubleTap(cell);
    return true;
}

// What an order still costs, roughly: an item of the next level takes twice as many taps.
double TirelessPlayer::EnergyFor(const MergeTask::TaskItem& order) const
{
    // Needs and stock are added up for each chain in units, so that several small items can stand
    // for a larger one.
    BoardChecker::Stock missing;
    for (const MergeTask::CollectItem& wanted : order.collects)
        missing[ItemGroup::Of(wanted.mergeId)] += BoardChecker::UnitsOf(wanted.mergeId);
    for (const ItemPtr& item : Board().userMergeData->mergeItems.Values()) {
        if (!item || !item->IsFree() || !missing.contains(item->groupId))
            continue;
        // An item above everything that the order wants of its chain can't be turned back into a
        // lower one, so it doesn't count. In one chain with 204 wanted, 203 helps and 205 doesn't.
        const bool isTooGood
            = std::ranges::none_of(order.collects, [&item](const MergeTask::CollectItem& wanted) {
                  return ItemGroup::Of(wanted.mergeId) == item->groupId && wanted.mergeId >= item->Id();
              });
        if (!isTooGood)
            missing[item->groupId] -= BoardChecker::UnitsOf(item->Id());
    }
    double energy = 0;
    // A surplus in one chain can't pay for another, so each chain costs at least 1. Remainders of
    // -4 and 6 make 7, not 2.
    for (const auto& [group, units] : missing)
        energy += std::max(static_cast<double>(units), 1.0);
    return energy;
}

// The charged producer that gives most of a chain; none when all of them rest.
Position TirelessPlayer::BestProducer(int group) const
{
    // Stays unavailable if no charged producer yields anything of this chain, because a share has
    // to be above 0 to be chosen. Among equals the first cell wins.
    Position best = Position::UnAvailablePos;
    double most = 0;
    for (const Position cell : BoardCells) {
        const ItemPtr item = TappedItem(cell);
        const auto* config = item && item->IsFree() && item->HasCharge() ? ProducerOf(*item) : nullptr;
        if (!config)
            continue;
        double units = 0, weights = 0;
        // Finds the average yield of a tap, where an item counts double for each level. Weight 3
        // for level 1 and weight 1 for level 2 give (3 * 2 + 1 * 4) / 4 = 2.5. Products of other
        // chains only add to the weights and so lower the result.
        for (const MergeData::ProductItem& product : config->products) {
            weights += product.value;
            if (ItemGroup::Of(product.mergeId) == group)
                units += product.value * std::ldexp(1, ItemGroup::LevelOf(product.mergeId));
        }
        if (units / weights > most) {
            most = units / weights;
            best = cell;
        }
    }
    return best;
}

// Must be called before the tap, since it reads the next product from the charge that the tap uses
// up.
void TirelessPlayer::ExpectProduct(const Item& producer)
{
    constexpr int EnergyForCopy = 6;
    const MergeData::ContainerItem& config = *ProducerOf(producer);
    // The refilled products go first; the others are used only when there are none of these.
    const auto& charge = producer.refillProducts.empty() ? producer.products : producer.refillProducts;
    checker.Expect(charge.front());
    // Each running booster whose progress reaches 6 with this tap adds one more copy. With
    // progress 4 and a cost of 2 there is a copy, with progress 3 there is none.
    for (const ItemPtr& hat : Board().userMergeData->mergeItems.Values())
        if (hat && hat->boosterItemTime > 0 && hat->boosterProgress + config.energy >= EnergyForCopy)
            checker.Expect(charge.front());
    const bool isLast = producer.products.size() + producer.refillProducts.size() == 1;
    if (!isLast || config.overType == MergeData::ContainerItem::OverType::CD)
        return;
    // Only a producer that rests and refills outlives its last product. One that explodes also
    // drops its whole product list, where value is a number of pieces and not a weight as in
    // BestProducer.
    checker.Expect(producer.Id(), -1);
    if (config.overType == MergeData::ContainerItem::OverType::Explode)
        for (const MergeData::ProductItem& product : config.products)
            checker.Expect(product.mergeId, product.value);
}

// For the order that needs the least.
bool TirelessPlayer::TapProducer()
{
    if (HeartManager::HeartCount() == 0 || Board().GetEmptyAreaCount() < 2)
        return false;
    // A copy, so that sorting leaves the manager's own order alone. The stable sort keeps orders
    // of equal cost in their old sequence.
    std::vector<TaskItemPtr> orders = MergeTaskManager::Instance()->currentTasks;
    std::ranges::stable_sort(orders, {}, [this](const TaskItemPtr& order) { return EnergyFor(*order); });
    for (const TaskItemPtr& order : orders)
        for (const MergeTask::CollectItem& wanted : order->collects) {
            if (Board().GetAreaItemCount(wanted.mergeId) >= wanted.count)
                continue;
            // If every producer for this item rests, the next item or the next order gets its
            // turn, so a cheap order that is stuck doesn't block the others.
            const Position cell = BestProducer(ItemGroup::Of(wanted.mergeId));
            if (!cell.IsAvailable())
                continue;
            ExpectProduct(*TappedItem(cell));
            // Select does nothing if the cell is selected already; the tap after it is the one
            // that produces.
            Select(cell);
            Tap(cell);
            return true;
        }
    return false;
}

// Piñatas and the like: nobody waits for an order that wants what is in them.
bool TirelessPlayer::BreakOpen()
{
    constexpr int Pieces = 4;
    const Position cell = AnyItem([](const Item& item) {
        const auto* config = item.IsFree() && item.HasCharge() ? ProducerOf(item) : nullptr;
        return config && config->overType == MergeData::ContainerItem::OverType::Explode;
    });
    // Asks for at least five empty cells, more than other producers need, because the pieces come
    // out together.
    if (!cell.IsAvailable() || HeartManager::HeartCount() == 0 || Board().GetEmptyAreaCount() <= Pieces)
        return false;
    ExpectProduct(*Board().GetAreaItem(cell));
    Select(cell);
    Tap(cell);
    return true;
}

// One that lies in the bag is of no use.
bool TirelessPlayer::FetchProducer()
{
    const Position cell = Board().userMergeData->bagItems.FindFirst(
        [](const ItemPtr& item) { return item && ProducerOf(*item) && item->HasCharge(); });
    // Two empty cells, so that one is left beside the producer.
    if (!cell.IsAvailable() || Board().GetEmptyAreaCount() < 2)
        return false;
    TakeOutOfBag(cell);
    return true;
}

// Into the bag with what is wanted least, or away with it.
bool TirelessPlayer::MakeRoom()
{
    if (Board().GetEmptyAreaCount() >= 2)
        return false;
    // Noted before a cell is looked for, so a full board is counted even when nothing on it can be
    // spared.
    diary.RunOutOfRoom();
    const Position cell = Board().GetMinValueNoTaskPos();
    if (!cell.IsAvailable())
        return false;
    // The bag is preferred, as the item is kept there; selling is for when the bag is locked or
    // full.
    if (Board().IsBagUnlock() && Board().GetEmptyBagPos().IsAvailable()) {
        DragToBag(cell);
        return true;
    }
    SellAt(cell);
    return true;
}

// Waits a moment for a producer, or goes away until there is energy again.
bool TirelessPlayer::TakeBreak()
{
    // Succeeds on every path. As the last entry of Sensible it thereby keeps Play from running out
    // of actions. It does its own waiting, which is why its time in that table is 0.
    if (HeartManager::HeartCount() > 0) {
        diary.WaitForProducer(PatienceSeconds);
        game.Wait(PatienceSeconds);
        return true;
    }
    diary.RunOutOfEnergy();
    if (visitSeconds > 0) {
        LeaveUntilNextVisit();
        return true;
    }
    // Without a plan of visits he stays away for half an hour to four hours.
    game.Wait(GameRandom::Range(1800.f, 4 * 3600.f));
    return true;
}
