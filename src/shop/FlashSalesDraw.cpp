/*
 * Draws the item ids for one filling of the shelf. Draw first takes up to two items from the
 * current orders, then fills the remaining slots in two passes, a strict one and a loose one, and
 * finally mixes the others and puts the wanted items at fixed places. The passes share `others`
 * and `wanted`, which is how an item already chosen is kept from coming up again among the others.
 */
#include "shop/FlashSalesDraw.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "engine/core/Random.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "shop/FlashSalesSettingData.h"

#include <algorithm>
#include <map>
#include <numeric>

namespace {
constexpr int WantedCount = 2;

// The first level of the chain must have been merged too, not just the level asked for.
bool HasMerged(int group, int level)
{
    const MergeLogic& board = *MergeLogic::Instance();
    return board.GetUserMergedInfo(group, 0) >= BookState::Merged
        && board.GetUserMergedInfo(group, level) >= BookState::Merged;
}
}

std::vector<int> FlashSalesDraw::Draw(int slots)
{
    FlashSalesDraw draw;
    draw.wanted = WantedItems();
    // Unsigned, so `slots` must not be smaller than the number of wanted items, which is two or
    // none.
    const std::size_t count = slots - draw.wanted.size();
    draw.AddOthers(count, false);
    // The same target as in the strict pass: `others` keeps what it has, and this call only tops
    // it up.
    draw.AddOthers(count, true);

    std::vector<int> shelf = AppExtensions::Shuffle(draw.others);
    // Padding after the shuffle puts the empty slots at the end, behind the items found.
    shelf.resize(count, -1);
    if (!draw.wanted.empty()) { // one for coins, one for diamonds
        shelf.insert(shelf.begin(), draw.wanted[0]);
        // With six slots the wanted items land at 0 and 3, the first of each half. If only one
        // other item A was found, the shelf is W0, A, -1, W1, -1, -1.
        shelf.insert(shelf.begin() + slots / 2, draw.wanted[1]);
    }
    return shelf;
}

// --- What the orders want ---

std::vector<int> FlashSalesDraw::WantedItems()
{
    std::map<int, int> levels; // the highest that is wanted, by group
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->GetCurrentTasks())
        if (order->type != MergeTask::TaskType::Sub)
            for (const auto& [mergeId, count] : order->collects)
                if (FlashSalesSettingData::AvaliableGroup(ItemGroup::Of(mergeId)))
                    levels[ItemGroup::Of(mergeId)]
                        = std::max(levels[ItemGroup::Of(mergeId)], ItemGroup::LevelOf(mergeId));

    std::vector<int> items;
    for (const auto& [group, level] : levels)
        if (const int highest = HighestWanted(group, level); highest >= 0)
            items.push_back(MergeDataManager::GetMergeId(group, highest));
    // An id minus its level is the first item of the chain, and the random number counts up from
    // there. This keeps the result at two or none, which Draw relies on when it reads wanted[1].
    if (items.size() == 1) // and a lower one of its chain
        items.push_back(
            items[0] - ItemGroup::LevelOf(items[0]) + Random::Range(0, ItemGroup::LevelOf(items[0])));
    items = AppExtensions::Shuffle(items);
    items.resize(std::min<std::size_t>(items.size(), WantedCount));
    return items;
}

// Steps down until a level is on offer, has been merged, and is neither on the board nor among the
// rewards. If level 5 is wanted, the offer ends at 4 and a 4 lies on the board, level 3 is tried
// next. When nothing fits, the loop runs out at -1.
int FlashSalesDraw::HighestWanted(int group, int level)
{
    const MergeLogic& board = *MergeLogic::Instance();
    for (; level >= 0; --level) {
        const int mergeId = MergeDataManager::GetMergeId(group, level);
        if (FlashSalesSettingData::InRange(group, level) && HasMerged(group, level)
            && !board.HasRewardItem(mergeId) && !board.HasMergeItem(mergeId))
            break;
    }
    return level;
}

// --- The others ---

void FlashSalesDraw::AddOthers(std::size_t count, bool isAnything)
{
    // Ends even when too few items exist: Suits refuses what is already chosen, so FindOther runs
    // dry and returns -1.
    while (others.size() < count) {
        const int mergeId = FindOther(isAnything);
        if (mergeId < 0)
            break;
        others.push_back(mergeId);
    }
}

int FlashSalesDraw::FindOther(bool isAnything) const
{
    for (const int highest : AppExtensions::Shuffle(FlashSalesSettingData::GetCurRange())) {
        if (MergeDataManager::Instance()->IsContainerItem(ItemGroup::Of(highest)))
            continue;
        // An id in the range stands for its level and all below, so a highest level of 3 gives
        // four ids, from highest - 3 to highest. Picking the range entry before the level keeps
        // long chains from crowding out short ones.
        std::vector<int> chain(ItemGroup::LevelOf(highest) + 1);
        std::iota(chain.begin(), chain.end(), highest - ItemGroup::LevelOf(highest));
        chain = AppExtensions::Shuffle(chain);
        const auto found = std::ranges::find_if(
            chain, [this, isAnything](int mergeId) { return Suits(mergeId, isAnything); });
        if (found != chain.end())
            return *found;
    }
    return -1;
}

bool FlashSalesDraw::Suits(int mergeId, bool isAnything) const
{
    const auto isOfChain = [mergeId](int other) { return ItemGroup::Of(other) == ItemGroup::Of(mergeId); };
    // Wanted items count as well, so the strict pass adds nothing from a chain that an order has
    // already brought in. The loose pass allows a second item per chain and drops the need to have
    // merged it.
    const auto ofChain = std::ranges::count_if(wanted, isOfChain) + std::ranges::count_if(others, isOfChain);
    return ofChain < (isAnything ? 2 : 1) && !std::ranges::count(wanted, mergeId)
        && !std::ranges::count(others, mergeId)
        && (isAnything || HasMerged(ItemGroup::Of(mergeId), ItemGroup::LevelOf(mergeId)));
}
