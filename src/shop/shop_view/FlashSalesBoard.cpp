#include "shop/shop_view/FlashSalesBoard.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_panels/UIMergeItemInfo.h"
#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "framework/tools/FilledText.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/local_user/UserKeys.h"
#include "shop/shop_view/Goods.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

using AppExtensions::FindComponent;

namespace {
void TellTooFew(bool diamonds)
{
    UIGameTips::ShowLocalizationTips(diamonds ? "UIShopView_NoDiamondTip" : "UIShopView_NoCoinTip");
}

// An order wants it, or something of its chain that it leads to.
bool IsWanted(int mergeId)
{
    return std::ranges::any_of(
        MergeTaskManager::Instance()->GetCurrentTasks(), [&](const TaskItemPtr& order) {
            return order->type != MergeTask::TaskType::Sub
                && std::ranges::any_of(order->collects, [&](const MergeTask::CollectItem& wanted) {
                       return ItemGroup::Of(wanted.mergeId) == ItemGroup::Of(mergeId)
                           && wanted.mergeId >= mergeId;
                   });
        });
}

void CountSale()
{
    const int total = DB::GetInt(UserKeys::TotalFlashSales) + 1;
    DB::SetInt(UserKeys::TotalFlashSales, total);
    ZazazEderidezIduvarive::SetUser_bug_flash_sale_times(total);
}
}

UIShopView::FlashSalesBoard::FlashSalesBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
{
    for (int slot = 0; slot < FlashSalesManager::SlotCount; ++slot) {
        addClick(FindComponent<Button>(Place(slot), "BuyBtn"), [this, slot] { Buy(slot); });
        addClick(FindComponent<Button>(Place(slot), "InfoBtn"), [this, slot] { ShowInfo(slot); });
    }
    addClick(FindComponent<Button>(board, "RefreshBtn"), [this] { PayForRefresh(); });
    addClick(FindComponent<Button>(board, "RefreshAdsBtn"), WatchForRefresh);
}

Ref<Node> UIShopView::FlashSalesBoard::Place(int slot) const
{
    return board->FindDeep(fmt::format("Item{}", slot + 1));
}

void UIShopView::FlashSalesBoard::Update()
{
    FindComponent<Text>(board, "TimeText")->SetValue(FlashSalesManager::GetCountDownStr());
}

void UIShopView::FlashSalesBoard::RefreshView()
{
    const auto before = offers;
    for (int slot = 0; slot < FlashSalesManager::SlotCount; ++slot)
        RefreshPlace(slot);
    if (offers != before)
        shelf.Begin();
    board->FindDeep("RefreshAdsBtn")->SetActive(FlashSalesManager::CanWatchAds());
    FlashSalesManager::TrackAds();
    FindComponent<Text>(board, "RefreshFlashSaleCost")
        ->SetValue(NumberEffect::ToText(FlashSalesManager::GetRefreshCost()));
}

void UIShopView::FlashSalesBoard::RefreshPlace(int slot)
{
    const Ref<Node> place = Place(slot);
    const auto show = [&](std::string_view part, bool isShown) { place->FindDeep(part)->SetActive(isShown); };
    const auto* sale = FlashSalesManager::GetSale(slot);
    const int left = sale ? sale->count : 0;
    show("InfoBtn", sale);
    show("BuyBtn", left > 0);
    show("LeftCount", left > 0);
    show("SoldOut", sale && left <= 0);
    offers[slot] = sale ? Offer { sale->item, FlashSalesManager::GetCost(slot) } : Offer {};

    const bool isWanted = sale && IsWanted(sale->item);
    AppExtensions::SetSprite(place->Get<Image>(), isWanted ? "s_item_bg_1" : "s_item_bg");
    AppExtensions::SetSprite(
        FindComponent<Image>(place, "B"), isWanted ? "s_item_inside_1" : "s_item_inside");
    if (!sale)
        return;
    AppExtensions::SetSprite(
        FindComponent<Image>(place, "Img"), MergeDataManager::Instance()->GetItemIcon(sale->item));
    AppExtensions::SetSprite(FindComponent<Image>(place, "CoinIcon"),
        FlashSalesManager::IsDiamondGroup(slot) ? "c_diamond_1" : "c_coin_1");
    FindComponent<Text>(place, "Text")->SetValue(NumberEffect::ToText(offers[slot].cost));
    FindComponent<Text>(place, "LeftCount")->SetValue(FilledText("Shop_Left", left));
}

void UIShopView::FlashSalesBoard::Buy(int slot)
{
    using Result = FlashSalesManager::SaleResult;
    const Result result = FlashSalesManager::Sell(slot, offers[slot].mergeId, offers[slot].cost);
    if (result == Result::TooExpensive)
        return TellTooFew(FlashSalesManager::IsDiamondGroup(slot));
    if (result == Result::Sold) {
        CountSale();
        MergeLogic::Instance()->mergeScreen->RefreshGiftBtn();
        ShowWaiting(*Place(slot)->FindDeep("Img"));
    }
    RefreshPlace(slot);
}

void UIShopView::FlashSalesBoard::ShowInfo(int slot) const
{
    const auto [group, level] = MergeDataManager::ParseMergeId(offers[slot].mergeId);
    CurrentUI().Get<UIMergeItemInfo>().SetItem(group, level, true, false);
    CurrentUI().PopSub<UIMergeItemInfo>();
}

// --- Filling it anew ---

// Not while nobody can have seen what is there.
void UIShopView::FlashSalesBoard::PayForRefresh() const
{
    if (!shelf.TakesTap())
        return;
    if (LocalUser::Current().UseDiamond(FlashSalesManager::GetRefreshCost(), "RefreshFlashSale"))
        RefreshShelf();
    else
        TellTooFew(true);
}

// The player may have left the shop when the advert is over.
void UIShopView::FlashSalesBoard::WatchForRefresh()
{
    QuillvanePlugin::Ads.ShowAds("RefreshFlashSale", RefreshShelf);
}

// Each view of the shelf listens.
void UIShopView::FlashSalesBoard::RefreshShelf()
{
    FlashSalesManager::RefreshRandomItemGroup();
    LocalUser::Current().SaveUserData();
    GameAudioManager::PlaySound("sound_buy");
    MessageCenter::SendMessage(MessageName::ON_FLASHSALE_REFRESH);
}
