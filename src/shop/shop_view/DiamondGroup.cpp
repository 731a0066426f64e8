#include "shop/shop_view/DiamondGroup.h"

#include "common_ui/NumberEffect.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/LocalizationManager.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchaseSetting.h"
#include "shop/shop_view/Goods.h"
#include "shop/shop_view/Rows.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

using AppExtensions::FindComponent;

UIShopView::DiamondGroup::DiamondGroup(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
{
    ForEachRow(
        *board, "DiamondItem", ShopSettingData::Instance->DiamondItems, [&](Node& place, const Row& row) {
            FindComponent<Text>(&place, "Count")->SetValue(NumberEffect::ToText(row.diamondCount));
            addClick(FindComponent<Button>(&place, "BuyBtn"), [&place, &row] { Buy(place, row); });
        });
    Refresh();
}

void UIShopView::DiamondGroup::Refresh()
{
    ForEachRow(*board, "DiamondItem", ShopSettingData::Instance->DiamondItems,
        [](const Node& place, const Row& row) {
            ShowPrice(place, row.purchaseCode);
            ShowExtra(place, row);
        });
}

// How many more there are for the money than in the first row, at normal prices.
void UIShopView::DiamondGroup::ShowExtra(const Node& place, const Row& row)
{
    const auto* base = PurchaseSetting::Instance->GetPurchaseItem(1);
    const auto* own = PurchaseSetting::Instance->GetPurchaseItem(row.purchaseCode);
    int percent = 0;
    if (base && own && own->price > 0) {
        const auto baseCount = static_cast<float>(ShopSettingData::Instance->DiamondItems[0].diamondCount);
        const auto count = static_cast<float>(row.diamondCount);
        percent = static_cast<int>(count / own->price / (baseCount / base->price) * 100) - 100;
    }
    place.FindDeep("More")->SetActive(percent > 0);
    const std::string text = LocalizationManager::GetLocalizationStr("Shop_Extra");
    FindComponent<Text>(&place, "MoreText")
        ->SetValue(fmt::format(fmt::runtime(text), fmt::format("{}%", percent)));
}

void UIShopView::DiamondGroup::Buy(const Node& place, const Row& row)
{
    ShopManager::BuyItem(row, [icon = place.FindDeep("Icon"), count = row.diamondCount] {
        GameRewardManager::Instance()->Finished();
        GameAudioManager::PlaySound("sound_buy");
        UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
            icon, MergeReward::RewardType::Diamond, count);
    });
}
