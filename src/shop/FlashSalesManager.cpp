/*
 * Keeps the shelf of flash sales, from drawing and saving it to selling from it. Init restores the
 * shelf from the save or draws a new one, and a local count-down then replaces it at the end of
 * each period. The static `shelf` is what the price, slot and item queries read, and changes to it
 * by refilling or selling are saved at once. Orders on the board are refreshed after such changes,
 * because they show what is for sale. Settings, count-downs and the merge data must exist before
 * the shelf is used.
 */
#include "shop/FlashSalesManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_view/UIMergeTask.h"
#include "economy/GameRewardManager.h"
#include "economy/ItemChains.h"
#include "economy/ItemValueManager.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/MessageCenter.h"
#include "framework/SavedRecord.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/FlashSalesDraw.h"
#include "shop/FlashSalesSettingData.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <cmath>

using RewardType = MergeReward::RewardType;

// Either empty or exactly SlotCount entries long, with the index being the slot. Draw returns that
// many, and LoadUserData accepts no other length.
std::vector<FlashSalesManager::SaleData> FlashSalesManager::shelf;

namespace {
constexpr const char* AUTO_REFRESH_KEY = "AutoRefreshFlashSaleNew"; // the count-down of a period
constexpr const char* FS_USERDATA_KEY = "FsUserDataKey";
constexpr const char* AdsPoint = "RefreshFlashSale";
constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr int MinutesOfDay = 1440, UsualPeriod = 720;

struct UserFlashSaleData {
    std::vector<FlashSalesManager::SaleData> normalItem;
    FlashSalesManager::SaleData containerItem { 0 }; // not read
    JSON_FIELDS(UserFlashSaleData, normalItem, containerItem)
};

// Periods begin at midnight; the last one of a day ends with it.
double SecondsOfPeriod()
{
    const int setting = FlashSalesSettingData::Instance->refreshTime;
    // A setting below 1 falls back to the usual period, which also keeps the divisions below from
    // dividing by zero.
    const int length = setting < 1 ? UsualPeriod : setting;
    const int left = CountDownManager::Instance()->TodayTimeRemainingSecond();
    const int periods = MinutesOfDay / length;
    const int current = (MinutesOfDay * 60 - left) / (length * 60);
    // At 09:00 with periods of 720 minutes, 54000 seconds of the day are left and the current
    // period is 0, so 54000 - 43200 = 10800 seconds remain until noon. With 500 minutes only two
    // periods fit, and the second runs from minute 500 to midnight.
    return current + 1 < periods ? left - (MinutesOfDay - (current + 1) * length) * 60 : left;
}

// Rounds up and never goes below 1, so an item is not free even if its sell value is 0. A value of
// 7 with factor 1.5 and difficulty 1 gives 10.5, hence 11. Under the new value configuration the
// chain's difficulty no longer counts.
int PriceOf(int mergeId, float factor)
{
    const float difficulty = ItemValueManager::UseNewConfig()
        ? 1
        : ItemChains::InForce()->GetDifficultScore(ItemGroup::Of(mergeId));
    const auto value = static_cast<float>(MergeDataManager::Instance()->GetItemSellValue(mergeId));
    return std::max(1, static_cast<int>(std::ceil(difficulty * factor * value)));
}

// The orders mark what is for sale.
void RefreshOrders()
{
    if (App::Instance() && MergeLogic::IsPlayed())
        CurrentUI().Get<UIMergeTask>().RefreshAllUsingTaskItem();
}
}

bool FlashSalesManager::IsActive()
{
    const auto& settings = FlashSalesSettingData::Instance;
    return settings && LocalUser::Current().mergeLevel >= settings->OpenFlashSalesLevel;
}

// --- The shelf ---

void FlashSalesManager::Init()
{
    // Returning before `inited` is set lets a later call try again, for example once the player
    // reaches the opening level.
    if (inited || !IsActive() || !MergeTaskManager::Instance())
        return;
    inited = true;
    CountDownManager& countDowns = *CountDownManager::Instance();
    countDowns.OnComplete(AUTO_REFRESH_KEY, Local, [] {
        StartPeriod();
        MessageCenter::SendMessage(MessageName::ON_FLASHSALE_REFRESH);
    });
    LoadUserData();
    // Without a running count-down the saved shelf belongs to a period that is over, so it is
    // replaced even if it loaded well. If the period still runs but no usable shelf was saved,
    // only the shelf is drawn and the count-down keeps its time.
    if (!countDowns.HasCountDown(AUTO_REFRESH_KEY, Local))
        StartPeriod();
    else if (shelf.empty())
        RefreshRandomItemGroup();
    RefreshOrders();
    TrackAds();
}

bool FlashSalesManager::Inited()
{
    return inited;
}

void FlashSalesManager::Reload()
{
    Forget();
    Init();
}

// Clears memory only; the saved shelf stays and can be read by the next Init. Reload needs the
// reset of `inited`, as Init would otherwise return at once.
void FlashSalesManager::Forget()
{
    shelf.clear();
    inited = false;
}

void FlashSalesManager::StartPeriod()
{
    RefreshRandomItemGroup();
    CountDownManager::Instance()->StartCountDown(AUTO_REFRESH_KEY, SecondsOfPeriod(), Local);
}

// Does not touch the count-down, so a shelf refilled early is still replaced when the current
// period ends.
void FlashSalesManager::RefreshRandomItemGroup()
{
    shelf.clear();
    for (const int mergeId : FlashSalesDraw::Draw(SlotCount))
        shelf.push_back({ mergeId, mergeId < 0 ? 0 : FlashSalesSettingData::GetCanBuyCount(mergeId) });
    SaveUserData();
    RefreshOrders();
}

// An empty slot is stored as item 0 of which none is left.
void FlashSalesManager::SaveUserData()
{
    // Works on a copy, so the live shelf keeps -1 for its empty slots.
    UserFlashSaleData data { .normalItem = shelf };
    for (SaleData& sale : data.normalItem)
        sale.item = std::max(sale.item, 0);
    DB::SetString(FS_USERDATA_KEY, RecordText(data));
}

void FlashSalesManager::LoadUserData()
{
    UserFlashSaleData data;
    ReadSaved(FS_USERDATA_KEY, data);
    const auto isEmpty = [](const SaleData& sale) { return sale.item < 0; };
    for (SaleData& sale : data.normalItem)
        if (sale.item == 0 && sale.count == 0)
            sale = {};
    const bool isKnown = std::ranges::all_of(data.normalItem, [&](const SaleData& sale) {
        return isEmpty(sale) || MergeDataManager::Instance()->IsAvailableItem(sale.item);
    });
    // A shelf of the wrong length, with an unknown item or with nothing but empty slots is dropped
    // as a whole. `shelf` then stays as it was, and Init draws a new one if it is empty.
    if (data.normalItem.size() == SlotCount && isKnown && !std::ranges::all_of(data.normalItem, isEmpty))
        shelf = std::move(data.normalItem);
}

int FlashSalesManager::GetRefreshCost()
{
    // The refill costs at least one diamond, whatever the cloud value or the setting says.
    return std::max(
        1, CloudFlag::GetInt("FlashSaleRefreshCost", FlashSalesSettingData::Instance->refreshCost));
}

bool FlashSalesManager::CanWatchAds()
{
    return QuillvanePlugin::Ads.IsActive(AdsPoint);
}

void FlashSalesManager::TrackAds()
{
    QuillvanePlugin::Ads.TrackLogicPoint(AdsPoint);
}

std::string FlashSalesManager::GetCountDownStr()
{
    return CountDownManager::Instance()->GetCountDownExtendStr(AUTO_REFRESH_KEY, Local);
}

// --- By slot ---

const FlashSalesManager::SaleData* FlashSalesManager::GetSale(int slot)
{
    const bool isThere = slot >= 0 && slot < static_cast<int>(shelf.size()) && shelf[slot].item >= 0;
    return isThere ? &shelf[slot] : nullptr;
}

int FlashSalesManager::GetSaleItemId(int slot)
{
    const SaleData* sale = GetSale(slot);
    return sale && sale->count > 0 ? sale->item : -1;
}

// A sold-out slot still has its price; an empty or unknown one costs 0.
int FlashSalesManager::GetCost(int slot)
{
    const SaleData* sale = GetSale(slot);
    if (!sale)
        return 0;
    return IsDiamondGroup(slot) ? GetDiamondCost(sale->item) : GetCoinCost(sale->item);
}

FlashSalesManager::SaleResult FlashSalesManager::Sell(int slot, int mergeId, int cost)
{
    // The shelf may have been refilled between showing the offer and buying, so item and price are
    // checked again. A sold-out slot gives -1 and fails the comparison, and the test for a
    // negative id stops -1 from matching itself.
    if (mergeId < 0 || GetSaleItemId(slot) != mergeId || GetCost(slot) != cost)
        return SaleResult::Changed;
    LocalUser& user = LocalUser::Current();
    if (!(IsDiamondGroup(slot) ? user.UseDiamond(cost, "FlashSale") : user.UseCoin(cost, "FlashSale")))
        return SaleResult::TooExpensive;
    // Reached only after payment, so a refused purchase leaves the shelf untouched. The lower
    // count is saved before the item is handed over.
    --shelf[slot].count;
    SaveUserData();
    MergeReward::Item(mergeId).Accept("FlashSale");
    GameRewardManager::Instance()->Finished();
    user.SaveUserData();
    RefreshOrders();
    return SaleResult::Sold;
}

// --- By item ---

bool FlashSalesManager::HasCollectItem(int mergeId)
{
    return std::ranges::any_of(
        shelf, [=](const SaleData& sale) { return sale.item == mergeId && sale.count > 0; });
}

bool FlashSalesManager::HasCollectSubItem(int mergeId)
{
    return std::ranges::any_of(shelf, [=](const SaleData& sale) {
        // Counts strictly lower levels only, relying on ids rising with the level inside a chain.
        // The test for a negative id comes first to keep empty slots out.
        return sale.item >= 0 && ItemGroup::Of(sale.item) == ItemGroup::Of(mergeId) && sale.item < mergeId
            && sale.count > 0;
    });
}

int FlashSalesManager::GetCoinCost(int mergeId)
{
    return PriceOf(mergeId, FlashSalesSettingData::Instance->valueTime);
}

int FlashSalesManager::GetDiamondCost(int mergeId)
{
    return PriceOf(mergeId, FlashSalesSettingData::Instance->diamondValueTime);
}

int FlashSalesManager::GetSlot(int mergeId)
{
    int slot = -1;
    // Running backwards lets the lowest suitable slot win. A sold-out slot counts only if the item
    // is for sale nowhere: with none left in slot 1 and two in slot 4 the answer is 4, and with
    // both sold out it is 1.
    for (int i = SlotCount - 1; i >= 0; --i) {
        const SaleData* sale = GetSale(i);
        if (sale && sale->item == mergeId && (sale->count > 0 || !HasCollectItem(mergeId)))
            slot = i;
    }
    return slot;
}

int FlashSalesManager::GetSaleItemCost(int mergeId)
{
    // For an item that is not on the shelf the slot is -1, which makes the cost 0 and, in
    // GetSaleItemCostType, the currency coins.
    return GetCost(GetSlot(mergeId));
}

RewardType FlashSalesManager::GetSaleItemCostType(int mergeId)
{
    return IsDiamondGroup(GetSlot(mergeId)) ? RewardType::Diamond : RewardType::Coin;
}
