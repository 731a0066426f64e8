/*
 * Shows the starter gift with its price, the price before the discount and the time left, and
 * passes clicks on to StartGiftManager. Goods are set once; Refresh writes both prices and the
 * discount, and Update the time.
 */
#include "shop/shop_view/StarterGiftBoard.h"

#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/StartGiftSettingData.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/shop_view/Goods.h"

#include <cmath>
#include <fmt/format.h>

using AppExtensions::FindComponent;

UIShopView::StarterGiftBoard::StarterGiftBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
{
    ShowGoods(*board, StartGiftSettingData::Instance->rewards.mergeRewards);
    Refresh();
    addClick(FindComponent<Button>(board, "BuyBtn"), StartGiftManager::Buy);
}

void UIShopView::StarterGiftBoard::Refresh()
{
    const StartGiftSettingData& gift = *StartGiftSettingData::Instance;
    ShowPrice(*board, gift.purchaseId);
    FindComponent<Text>(board, "TextFake")
        ->SetValue(
            QuillvanePlugin::purchase.GetStoreBeforeDiscountString(gift.purchaseId, gift.discountPercent));
    // Despite its name, discountPercent is a fraction: 0.25 gives (1 - 0.25) * 100, shown as 75%.
    // A broken percent is rounded up.
    FindComponent<Text>(board, "DiscountText")
        ->SetValue(fmt::format("{}%", std::ceil((1 - gift.discountPercent) * 100)));
}

void UIShopView::StarterGiftBoard::Update()
{
    // A hidden board needs no new text.
    if (board->IsActive())
        FindComponent<Text>(board, "TimeText")->SetValue(StartGiftManager::GetTimeStr());
}
