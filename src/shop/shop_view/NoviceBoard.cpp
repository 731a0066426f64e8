/*
 * Shows the one gift from the shop settings and sells it. The goods are filled in once, when the
 * board is made, while Refresh writes just the price. Buy is static, so other places can sell the
 * gift without a board.
 */
#include "shop/shop_view/NoviceBoard.h"

#include "board_panels/UIGetMoreHeart.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "shell/GlobalVars.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchasePlace.h"
#include "shop/shop_view/Goods.h"
#include "shop/shop_view/PackageItem.h"
#include "ui/StateUI.h"

namespace {
const ShopSettingData::PackageItem& Gift()
{
    return ShopSettingData::Instance->noviceGiftItem;
}
}

UIShopView::NoviceBoard::NoviceBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
{
    ShowGoods(*board, Gift().contents.mergeRewards);
    Refresh();
    addClick(AppExtensions::FindComponent<Button>(board, "BuyBtn"), [] {
        // Asked at the click, not when the board is made. dynamic_cast gives null for another
        // window or none.
        const bool lacksEnergy = dynamic_cast<UIGetMoreHeart*>(CurrentUI().CurrentPop());
        Buy(WithPlace(lacksEnergy ? "NoviceGiftUIGetMoreHeart" : "NoviceGift"));
    });
}

void UIShopView::NoviceBoard::Refresh()
{
    ShowPrice(*board, Gift().purchaseCode);
}

void UIShopView::NoviceBoard::Buy(std::string source, WindowMode mode)
{
    GlobalVars::PurchaseSource = std::move(source);
    ShopManager::BuyItem(Gift(), "NoviceGift", [mode] { PackageItem::ShowBought(mode); });
}
