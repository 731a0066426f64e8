/*
 * Hands items in for orders and pays the rewards. Trade finds the wanted items, takes them and
 * sends the rewards; FinishTask and FinishTaskNoAnim then show the result and remove the order,
 * differing in how much they animate. An empty answer from FindWanted means that nothing was
 * changed, and the callers stop there. ForceFinishTask bypasses the trade altogether.
 */
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ExtraStarManager.h"
#include "economy/GameRewardManager.h"
#include "engine/core/Guard.h"
#include "events/merge_race/MergeRaceManager.h"
#include "framework/tools/EnumName.h"
#include "shop/piggy_bank/PiggyBankManager.h"

#include <algorithm>

using TaskType = MergeTask::TaskType;
using RewardType = MergeReward::RewardType;

namespace {
// The pointer leads into the given vector and holds only as long as that vector is neither changed
// nor destroyed.
const MergeReward* FindReward(const std::vector<MergeReward>& rewards, RewardType type)
{
    const auto found = std::ranges::find(rewards, type, &MergeReward::type);
    return found == rewards.end() ? nullptr : &*found;
}

// Names the occasion for analytics: "EliteTask", "MainTask_7".
std::string SourceOf(const MergeTask::TaskItem& order)
{
    std::string source = EnumName(order.type) + "Task";
    if (order.type == TaskType::Main)
        source += "_" + std::to_string(MergeTaskManager::Instance()->GetCurrentChapterId());
    return source;
}

// At most one score for each order.
void ScoreRace(const MergeTask::TaskItem& order, int extraStars)
{
    auto* race = MergeRaceManager::Instance();
    if (!race)
        return;
    const MergeReward* scored = FindReward(order.rewards, RewardType::RacePoint);
    // Stars stand in only when the order has no race points of its own; the extra stars are added
    // in either case.
    if (!scored)
        scored = FindReward(order.rewards, RewardType::Star);
    if (scored)
        race->AddPlayerScore(scored->count + extraStars);
}
}

// What a hand-in takes: which cell serves which wanted entry. Free items only, the board's before the bag's.
// Nothing when the order is not complete.
std::vector<MergeLogic::HandedIn> MergeLogic::FindWanted(const MergeTask::TaskItem& order) const
{
    // A copy to count down, so a failed search leaves the order as it was. Its entries keep their
    // order, which makes an index into it valid for order.collects too.
    std::vector<MergeTask::CollectItem> missing = order.collects;
    std::vector<HandedIn> found;
    for (const bool fromBag : { false, true })
        for (const Position cell : BoardCells) {
            const ItemPtr item = GetMergeItem(cell, fromBag);
            if (!item || !IsCounted(*item))
                continue;
            const auto wanted = std::ranges::find_if(missing, [&item](const MergeTask::CollectItem& entry) {
                // Entries already filled are passed over, so a second entry for the same item can
                // still be served, and surplus items stay where they are. For two of A, with one A
                // on the board and two in the bag, the board's A and the bag's first A are taken.
                return entry.count > 0 && entry.mergeId == item->Id();
            });
            if (wanted == missing.end())
                continue;
            --wanted->count;
            found.push_back({ static_cast<int>(wanted - missing.begin()), cell, fromBag });
        }
    const bool isComplete
        = std::ranges::all_of(missing, [](const MergeTask::CollectItem& entry) { return entry.count <= 0; });
    // An order that wants nothing also ends up with an empty list, which callers cannot tell from
    // an incomplete one.
    return isComplete ? found : std::vector<HandedIn> {};
}

void MergeLogic::FinishTask(const TaskItemPtr& order)
{
    const TaskItemPtr held = order; // it leaves the hub meanwhile
    const std::vector<HandedIn> items = Trade(*held);
    if (items.empty())
        return;
    // Display only: the items and rewards have already changed hands in Trade.
    Guarded("Showing what an order got", [&] {
        ShowTaken(items);
        for (const HandedIn& item : items)
            mergeScreen->PlayCollect(item.collectIndex, held,
                item.fromBag ? Position::UnAvailablePos : item.cell, item.fromBag, &item == &items.back());
    });
    MergeTaskManager::Instance()->FinishTask(held);
    OnItemCountChange();
    mergeView->OnAreaNotFull();
}

void MergeLogic::FinishTaskNoAnim(const TaskItemPtr& order)
{
    const TaskItemPtr held = order;
    const std::vector<HandedIn> items = Trade(*held);
    if (items.empty())
        return;
    MergeTaskManager::Instance()->FinishTask(held);
    ShowTaken(items);
    mergeScreen->OnTaskRemoveRefreshTask(held->id);
    mergeView->OnAreaNotFull();
}

// The items go and the rewards come in one step, before any of it is shown. Answers what was taken.
std::vector<MergeLogic::HandedIn> MergeLogic::Trade(MergeTask::TaskItem& order)
{
    std::vector<HandedIn> items = FindWanted(order);
    if (items.empty())
        return items;
    TakeItems(items);
    SendTaskRewards(order);
    return items;
}

// Takes no items and sends no rewards; it just removes the order from the manager and the screen.
void MergeLogic::ForceFinishTask(const TaskItemPtr& order)
{
    const TaskItemPtr held = order;
    MergeTaskManager::Instance()->FinishTask(held);
    mergeScreen->OnTaskRemoveRefreshTask(held->id);
}

void MergeLogic::TakeItems(const std::vector<HandedIn>& items)
{
    // Changes the data alone. ShowTaken redraws the same cells later, so both need the same list.
    for (const HandedIn& item : items)
        Items(item.fromBag)[item.cell] = nullptr;
    RefreshItemCount();
}

void MergeLogic::ShowTaken(const std::vector<HandedIn>& items)
{
    for (const HandedIn& item : items) {
        if (item.fromBag) {
            mergeView->RefreshBag(item.cell);
            continue;
        }
        mergeView->RefreshItem(item.cell);
        mergeView->ResetHelpPos();
        // A selection left on the emptied cell would point at nothing.
        if (IsSelectPos(item.cell))
            SetSelectPos(Position::UnAvailablePos);
    }
    OnItemCountChange();
}

void MergeLogic::SendTaskRewards(MergeTask::TaskItem& order)
{
    const bool hasExtra = order.type == TaskType::Main || order.type == TaskType::Infinite;
    const int extraStars = hasExtra ? ExtraStarManager::AddCount() : 0;
    // Has to run before the loop below, which raises the star count in the order itself. With 3
    // stars and 1 extra the race gets 4; after the loop it would get 5.
    ScoreRace(order, extraStars);

    auto& batch = *GameRewardManager::Instance();
    const std::string source = SourceOf(order);
    for (MergeReward& reward : order.rewards) {
        batch.Append(reward, source);
        if (reward.type != RewardType::Star)
            continue;
        if (auto* piggyBank = PiggyBankManager::Instance(); piggyBank && piggyBank->IsActive())
            piggyBank->OnGetStar(reward.count);
        if (extraStars < 1)
            continue;
        // The extra stars are booked as a reward of their own, so that analytics can tell them
        // from the regular ones.
        MergeReward extra;
        extra.type = RewardType::Star;
        extra.count = extraStars;
        batch.Append(extra, source + "ExtraStar");
        reward.count += extraStars; // the card shows the total
    }
    batch.Finished();
}
