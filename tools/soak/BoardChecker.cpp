/*
 * Compares the game before and after a move and answers the first thing that does not add up. The
 * caller announces what a move brings or takes with Expect and ExpectNoMoreOf, makes the move and
 * then calls FindFault. Four checks look at the present state alone; the last weighs the stock
 * against that of the previous look, allowing for level rewards and retired chains, and keeps the
 * new count for the next time.
 */
#include "soak/BoardChecker.h"

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/ContainerStoreManager.h"
#include "economy/HeartManager.h"
#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

namespace {
using Item = UserMergeData::MergeItem;

// These come by chance or by time: side rewards of merges, burst bubbles and what is left of magic hats.
constexpr std::array ByChance { ItemGroup::Experience, ItemGroup::BattlePass, ItemGroup::Consolation,
    ItemGroup::MagicHat };

template <class Action> void ForEachItem(const UserMergeData& data, Action action)
{
    for (const auto* grid : { &data.mergeItems, &data.bagItems })
        for (const auto& item : grid->Values())
            if (item)
                action(*item);
}
}

// Rewards and retirements from before this moment are already in the first stock, so both counters
// start at the present.
BoardChecker::BoardChecker()
    : level(LocalUser::Current().mergeLevel)
    , retired(ChainManager::Instance()->userData.disusedContainer.size())
{
}

// Two items make one of the next level, so the units double with it: level 3 is worth 8, and two
// of them are the 16 of level 4.
std::int64_t BoardChecker::UnitsOf(int mergeId)
{
    return std::int64_t { 1 } << ItemGroup::LevelOf(mergeId);
}

BoardChecker::Stock BoardChecker::CountStock()
{
    const UserMergeData& data = *MergeLogic::Instance()->userMergeData;
    Stock stock;
    const auto add = [&stock](int mergeId) { stock[ItemGroup::Of(mergeId)] += UnitsOf(mergeId); };
    // A negative group marks a bubble, which belongs to no chain.
    ForEachItem(data, [&add](const Item& item) {
        if (item.groupId >= 0)
            add(item.Id());
    });
    for (const UserMergeData::ContainerBag& basket : data.containerBag)
        for (const auto& item : basket.mergeItemList)
            add(item->Id());
    for (const UserMergeData::RewardItem& reward : data.rewardItems)
        add(reward.mergeId);
    const auto& retired = *ContainerStoreManager::Instance();
    // A group with an item in the store counts as that item; one that is there without an item
    // counts as one unit of baskets.
    for (const int group : retired.GetAllStoreGroups())
        if (const auto item = retired.GetInStoreItem(group))
            add(item->Id());
        else if (retired.GetItemState(group) == ContainerStoreManager::ItemState::InStore) // a basket
            add(MergeDataManager::GetMergeId(ItemGroup::Basket, 0));
    return stock;
}

std::string BoardChecker::FindFault()
{
    // The stock comes last because it uses up the announcements and moves the reference; a fault
    // found before it leaves both as they are.
    for (const auto find : { &FindCountFault, &FindNegative, &FindDeadEnd, &FindSaveFault })
        if (std::string fault = find(); !fault.empty())
            return fault;
    return FindStockFault();
}

// No item comes from nowhere, none is lost.
std::string BoardChecker::FindStockFault()
{
    // A rise from level 4 to 6 brings the rewards of 4 and 5.
    for (; level < LocalUser::Current().mergeLevel; ++level)
        for (const MergeReward& reward : MergeLevelManager::Instance()->GetLevelReward(level, false))
            if (reward.type == MergeReward::RewardType::MergeItem)
                Expect(reward.mergeId, reward.count);

    ExpectSuccessors();

    for (const auto& [group, units] : expected)
        stock[group] += units;
    expected.clear();
    // Comes after the adding, so a chain announced as gone ends at 0 even if something was
    // expected of it.
    for (const int group : std::exchange(gone, {}))
        stock[group] = 0;
    Stock now = CountStock();
    std::string fault;
    // Gives new chains an entry of 0, or the comparison, which walks through the old stock, would
    // miss them. Lost chains get theirs from now[group].
    for (const auto& [group, units] : now)
        stock[group] += 0;
    for (const auto& [group, units] : stock)
        if (now[group] != units && !Contains(ByChance, group))
            fault += fmt::format("chain {} has {} units instead of {}; ", group, now[group], units);
    // The new count becomes the reference even after a fault, so one loss is not reported again at
    // the next look.
    stock = std::move(now);
    return fault;
}

// By the older rule of chains, one that retires leaves the next one's producer and a basket.
void BoardChecker::ExpectSuccessors()
{
    constexpr int FirstProducerLevel = 3;
    const std::vector<int>& all = ChainManager::Instance()->userData.disusedContainer;
    // Relies on the list growing at its end. A retired chain adds 8 units to the next one, for the
    // producer of level 3, and 1 to the baskets.
    for (; retired < all.size(); ++retired) {
        const int next = ChainSettingData::Instance->GetTree(all[retired])->nextGroupId;
        Expect(MergeDataManager::GetMergeId(next, FirstProducerLevel));
        Expect(MergeDataManager::GetMergeId(ItemGroup::Basket, 0));
    }
}

std::string BoardChecker::FindCountFault()
{
    const MergeLogic& board = *MergeLogic::Instance();
    std::map<int, int> counted, kept;
    ForEachItem(*board.userMergeData, [&counted](const Item& item) {
        if (item.IsFree() && item.groupId >= 0)
            ++counted[item.Id()];
    });
    // Copied into the same kind of map for the comparison. An entry kept with a count of 0 differs
    // from none at all and is a fault, too.
    for (const auto& [mergeId, count] : board.dictItemCount)
        kept[mergeId] = count;
    if (counted == kept)
        return {};
    for (const auto& [mergeId, count] : counted)
        if (kept[mergeId] != count)
            return fmt::format(
                "item {} is there {} times but counted {} times", mergeId, count, kept[mergeId]);
    return "items are counted that are not there";
}

std::string BoardChecker::FindNegative()
{
    const LocalUser& user = LocalUser::Current();
    const std::pair<const char*, int> amounts[] { { "energy", HeartManager::HeartCount() },
        { "coins", user.coins }, { "diamonds", user.diamond }, { "stars", user.star },
        { "experience", user.mergeExp } };
    for (const auto& [name, amount] : amounts)
        if (amount < 0)
            return fmt::format("the player has {} {}", amount, name);
    return {};
}

// What is saved comes back as it was, but for bubbles. So another save and load changes nothing, either.
std::string BoardChecker::FindSaveFault()
{
    UserMergeData saved = *MergeLogic::Instance()->userMergeData;
    for (auto* grid : { &saved.mergeItems, &saved.bagItems })
        for (const Position cell : BoardCells)
            if (const auto& item = (*grid)[cell]; item && item->groupId == -1)
                (*grid)[cell] = nullptr;
    const std::string text = RecordText(saved);
    DB::SetString("UserMergeData", text);
    const std::string loaded = RecordText(*UserMergeData::LoadUserData());
    if (loaded == text)
        return {};
    const auto [a, b] = std::ranges::mismatch(text, loaded);
    // Shows 60 bytes before the first difference: one at 500 is shown from 440, one at 20 from the
    // start. That place lies within both texts, so substr stays in range.
    const auto from = std::max<std::ptrdiff_t>(a - text.begin() - 60, 0);
    return fmt::format("loading changes the board:\n  saved  …{}\n  loaded …{}", text.substr(from, 160),
        loaded.substr(from, 160));
}

// There is always something left to do or to wait for: an order whose items can still be made, and room for
// them.
std::string BoardChecker::FindDeadEnd()
{
    const MergeLogic& board = *MergeLogic::Instance();
    Stock stock = CountStock();
    ForEachItem(*board.userMergeData, [&stock](const Item& item) {
        for (const int mergeId : item.products) // a producer can lie in a gift
            stock[ItemGroup::Of(mergeId)] += UnitsOf(mergeId);
    });
    // The stock has entries just for what is there, so a chain's presence as a key means that
    // something of it exists.
    const auto canBeMade = [&](const MergeTask::CollectItem& wanted) {
        return board.HasMergeItem(wanted.mergeId)
            || std::ranges::any_of(
                MergeDataManager::Instance()->GetFromGroupList(ItemGroup::Of(wanted.mergeId)),
                [&stock](int producer) { return stock.contains(producer); });
    };
    // One order that can be served is enough; an empty list of orders is a fault.
    if (std::ranges::none_of(MergeTaskManager::Instance()->currentTasks,
            [&](const TaskItemPtr& order) { return std::ranges::all_of(order->collects, canBeMade); }))
        return "there is no order that can be served";
    const bool canMakeRoom = board.HasEmptyPos() || !board.hints.GetMergeItemPos(false).empty()
        || board.userMergeData->mergeItems.CountIf(
               [&board](const auto& item) { return item && board.CanRemove(*item); })
            > 0;
    return canMakeRoom ? "" : "the board is full for ever";
}
