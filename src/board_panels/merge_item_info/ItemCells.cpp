#include "board_panels/merge_item_info/ItemCells.h"

#include "board/MergeLogic.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "merging/MergeDataManager.h"
#include "shell/Edition.h"
#include "shop/FlashSalesManager.h"
#include "shop/shop_view/Goods.h"
#include "ui/StateUI.h"

using RewardType = MergeReward::RewardType;

namespace {
constexpr Color ColorGrey { 0.7f, 0.7f, 0.7f, 0.65f };
constexpr int CellsInRow = 4;
}

UIMergeItemInfo::ItemCell::ItemCell(Node* cell, UIMergeItemInfo& window)
    : transform(cell)
    , imageIcon(UIWindow::Find<Image>("ImageIcon", cell))
    , imageBg(UIWindow::Find<Image>("ImageBg", cell))
    , ui(window)
    , btnFlashSale(UIWindow::Find<Node>("FlashSaleBtn", cell))
    , imgResIcon(UIWindow::Find<Image>("ResIcon", cell))
    , resCount(UIWindow::Find<Text>("ResCount", cell))
{
    ui.AddClickEvent(btnFlashSale->Get<Button>(), [this] { Buy(); });
}

void UIMergeItemInfo::ItemCell::BindInfo() const
{
    ui.AddClickEvent(
        UIWindow::Find<Button>("ButtonInfo", transform), [this] { ui.PopItemInfo(group, level); });
}

void UIMergeItemInfo::ItemCell::SetItem(int groupId, int mergeLevel)
{
    group = groupId;
    level = mergeLevel;
    transform->SetActive(true);
}

int UIMergeItemInfo::ItemCell::GetBookState() const
{
    return MergeLogic::Instance()->GetUserMergedInfo(group, level);
}

void UIMergeItemInfo::ItemCell::ShowIcon(bool isKnown)
{
    AppExtensions::SetSprite(imageIcon, MergeDataManager::Instance()->GetItemIcon(group, level));
    imageIcon->SetColor(isKnown ? Color {} : ColorGrey);
}

void UIMergeItemInfo::ItemCell::ShowLock()
{
    AppExtensions::SetSprite(imageIcon, "c_lock_1");
    imageIcon->SetColor({});
}

void UIMergeItemInfo::ItemCell::RefreshFlashSale()
{
    const int id = MergeDataManager::GetMergeId(group, level);
    isFlashSaleItem = ui.visit.fromGame && FlashSalesManager::IsActive() && FlashSalesManager::Inited()
        && FlashSalesManager::HasCollectItem(id);
    btnFlashSale->SetActive(isFlashSaleItem);
    if (!isFlashSaleItem)
        return;
    const bool costsDiamonds = FlashSalesManager::GetSaleItemCostType(id) == RewardType::Diamond;
    AppExtensions::SetSprite(imgResIcon, costsDiamonds ? "c_diamond_1" : "c_coin_1");
    saleCost = FlashSalesManager::GetSaleItemCost(id);
    resCount->SetValue(NumberEffect::ToText(saleCost));
}

void UIMergeItemInfo::ItemCell::RefreshBg()
{
    const char* sprite = "c_upgrade_bg";
    if (isCurrent)
        sprite = "c_upgrade_bg_green";
    else if (isFlashSaleItem)
        sprite = Edition::HasFormerSprites() ? "grid_floor_pink" : "c_upgrade_bg_pink";
    else if (Edition::MarksUnmetItems() && GetBookState() == BookState::NeverMet)
        sprite = "c_menupock";
    AppExtensions::SetSprite(imageBg, sprite);
}

void UIMergeItemInfo::ItemCell::Buy()
{
    const int id = MergeDataManager::GetMergeId(group, level);
    using Result = FlashSalesManager::SaleResult;
    const RewardType currency = FlashSalesManager::GetSaleItemCostType(id);
    const Result result = FlashSalesManager::Sell(FlashSalesManager::GetSlot(id), id, saleCost);
    if (result == Result::TooExpensive)
        UIGameTips::ShowLocalizationTips(
            currency == RewardType::Diamond ? "UIShopView_NoDiamondTip" : "UIShopView_NoCoinTip");
    if (result == Result::Sold)
        ShowClaimed(imageIcon->GetNode(), [] { CurrentUI().Get<UIMergeTask>().RefreshGiftBtn(false); });
    RefreshFlashSale();
    RefreshBg();
}

// --- A level of the chain ---

UIMergeItemInfo::UIMergeItem::UIMergeItem(Node* cell, UIMergeItemInfo& window)
    : ItemCell(cell, window)
    , imageArrow(UIWindow::Find<Node>("ImageArrow", cell))
{
}

void UIMergeItemInfo::UIMergeItem::Show(
    int groupId, int mergeLevel, int maxLevel, int currentLevel, bool forceShow)
{
    SetItem(groupId, mergeLevel);
    isCurrent = level == currentLevel;
    const int state = GetBookState();
    if (state == BookState::NeverMet && !isCurrent)
        ShowLock();
    else
        ShowIcon(state == BookState::NeverMet ? forceShow : state != BookState::Seen);
    imageArrow->SetActive(level % CellsInRow != CellsInRow - 1 && level != maxLevel);
    RefreshFlashSale();
    RefreshBg();
}

// --- What it gives ---

UIMergeItemInfo::UIContainItem::UIContainItem(Node* cell, UIMergeItemInfo& window)
    : ItemCell(cell, window)
{
    BindInfo();
}

void UIMergeItemInfo::UIContainItem::Show(int groupId, int mergeLevel)
{
    SetItem(groupId, mergeLevel);
    ShowIcon(GetBookState() >= BookState::Merged);
    RefreshFlashSale();
    RefreshBg();
}

// --- What gives it ---

UIMergeItemInfo::UIFromItem::UIFromItem(Node* cell, UIMergeItemInfo& window)
    : ItemCell(cell, window)
    , buttonInfo(UIWindow::Find<Node>("ButtonInfo", cell))
{
    BindInfo();
}

void UIMergeItemInfo::UIFromItem::Show(int groupId, int mergeLevel, bool isFirst)
{
    SetItem(groupId, mergeLevel);
    const bool isMet = GetBookState() != BookState::NeverMet;
    buttonInfo->SetActive(isMet || isFirst);
    if (isMet || isFirst)
        ShowIcon(isMet);
    else
        ShowLock();
    RefreshFlashSale();
    if (Edition::MarksUnmetItems())
        AppExtensions::SetSprite(imageBg, isMet ? "c_upgrade_bg" : "c_menupock");
}
