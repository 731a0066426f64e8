// What the menu's buttons have to say.

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_panels/UIMergeMenu.h"
#include "economy/DailyRewardManager.h"
#include "economy/HeartManager.h"
#include "economy/InfiniteRewardManager.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Graphic.h"
#include "events/SubGameManager.h"
#include "events/TimeMergeManager.h"
#include "framework/AppExtensions.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "shop/FlashSalesManager.h"
#include "tutorial/FtueManager.h"
#include "ui/AgileManager.h"

#include <algorithm>

using SubGame = SubGameManager::SubGame;
using TimeGame = TimeMergeManager::GameType;

namespace {
constexpr float ShownSeconds = 3, HiddenSeconds = 5;

std::string IconOf(int mergeId)
{
    return mergeId < 0 ? std::string() : MergeDataManager::Instance()->GetItemIcon(mergeId);
}

template <class Passes> bool IsWanted(const Passes& passes)
{
    return std::ranges::any_of(MergeTaskManager::Instance()->GetCurrentTasks(),
        [&passes](const TaskItemPtr& order) { return std::ranges::any_of(order->collects, passes); });
}

// A refill for a producer that has nothing left to give.
int FindRefill(const MergeLogic& board)
{
    const bool isNeeded = std::ranges::any_of(BoardCells, [&board](Position cell) {
        const auto item = board.GetAreaItem(cell);
        return item && !item->containerCdPart.empty() && item->products.empty()
            && item->refillProducts.empty();
    });
    if (isNeeded)
        for (const Position cell : BoardCells)
            if (const auto item = board.GetBagItem(cell); item && item->groupId == ItemGroup::Refill)
                return item->Id();
    return -1;
}

// An item of the bag that can be merged with one on the board, unless an order wants it.
int FindTwin(const MergeLogic& board)
{
    for (const Position cell : BoardCells) {
        const auto item = board.GetAreaItem(cell);
        if (!item || item->lockLevel > 1
            || item->mergeLevel == MergeDataManager::Instance()->GetGroupMaxLevel(item->groupId))
            continue;
        const auto isTwin = [&](Position inBag) {
            const auto other = board.GetBagItem(inBag);
            return other && other->Id() == item->Id();
        };
        const auto wants
            = [&item](const MergeTask::CollectItem& wanted) { return wanted.mergeId == item->Id(); };
        if (std::ranges::any_of(BoardCells, isTwin) && !IsWanted(wants))
            return item->Id();
    }
    return -1;
}

// Something that the shop sells just now and that an order needs.
int FindSale()
{
    if (!FlashSalesManager::IsActive())
        return -1;
    for (int slot = 0; slot < FlashSalesManager::SlotCount; ++slot) {
        const int id = FlashSalesManager::GetSaleItemId(slot);
        const auto needs = [id](const MergeTask::CollectItem& wanted) {
            return ItemGroup::Of(wanted.mergeId) == ItemGroup::Of(id);
        };
        if (id >= 0 && IsWanted(needs))
            return id;
    }
    return -1;
}
}

std::string UIMergeMenu::GetBagTip()
{
    const MergeLogic& board = *MergeLogic::Instance();
    if (board.IsBagOpen())
        return {};
    const int refill = FindRefill(board);
    return IconOf(refill >= 0 ? refill : FindTwin(board));
}

std::string UIMergeMenu::GetShopTip()
{
    if (DailyRewardManager::IsActive()) {
        if (DailyRewardManager::CanGetFreeEnergy() || DailyRewardManager::CanGetAdsEnergy())
            return IconOf(DailyRewardManager::Energy);
        if (DailyRewardManager::CanGetFreeReward() || DailyRewardManager::CanGetAdsPack())
            return IconOf(DailyRewardManager::Pack);
    }
    return IconOf(FindSale());
}

std::string UIMergeMenu::GetInfiniteTip()
{
    if (!InfiniteRewardManager::IsActive())
        return {};
    const auto& ladder = *InfiniteRewardManager::Instance();
    if (ladder.FreeReward())
        return ladder.FirstReward().GetRewardIcon();
    if (!ladder.WatchedAdsToday())
        return "c_diamond_1";
    return HeartManager::HeartCount() == 0 ? "c_energy" : "";
}

std::string UIMergeMenu::GetMasterTaskTip()
{
    if (SubGameManager::NeedPopTips(SubGame::JewelMiner))
        return "crossdig_0";
    if (SubGameManager::NeedPopTips(SubGame::MasterBuilder))
        return "shovel_0";
    const bool isNew = TimeMergeManager::IsActive(TimeGame::TimeMerge)
        && TimeMergeManager::GetPlayTime(TimeGame::TimeMerge) == 0;
    return isNew ? "booster_2" : "";
}

// --- Showing and hiding ---

void UIMergeMenu::UpdateTips()
{
    // A lesson has the word.
    if (FtueManager::IsRunning()) {
        if (showingTips)
            HideTips(true);
        return;
    }
    const float now = Clock::RealTime();
    if (now - showTipTime < (showingTips ? ShownSeconds : HiddenSeconds))
        return;
    showingTips ? HideTips(true) : ShowTips();
    showTipTime = now;
}

void UIMergeMenu::ShowTips()
{
    showingTips = true;
    const auto show = [](const Tip& tip, const std::string& picture) {
        if (picture.empty())
            return;
        AppExtensions::SetSprite(tip.picture, picture);
        AgileManager::Mode2("UIMergeMenu_ShowTips", tip.bubble).Play();
    };
    show(bagTip, GetBagTip());
    show(shopTip, GetShopTip());
    show(infiniteTip, GetInfiniteTip());
    show(masterTaskTip, GetMasterTaskTip());
}

void UIMergeMenu::HideTips(bool withAnim)
{
    showingTips = false;
    for (const Tip* tip : { &bagTip, &shopTip, &infiniteTip, &masterTaskTip })
        if (withAnim)
            HideTip(*tip);
        else
            tip->bubble->SetActive(false);
}

void UIMergeMenu::HideTip(const Tip& tip)
{
    if (tip.bubble->IsActive())
        AgileManager::Mode2("UIMergeMenu_HideTips", tip.bubble)
            .OnAllComplete([bubble = tip.bubble] {
                if (bubble)
                    bubble->SetActive(false);
            })
            .Play();
}
