#include "shop/shop_view/CoinGroup.h"

#include "common_ui/NumberEffect.h"
#include "common_ui/UIGameTips.h"
#include "economy_windows/UIResPanel.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "shell/LocalUser.h"
#include "shop/shop_view/Rows.h"
#include "ui/UIWindowManager.h"

#include <fmt/format.h>

using AppExtensions::FindComponent;

UIShopView::CoinGroup::CoinGroup(Node* newBoard, const AddClick& addClick)
{
    ForEachRow(
        *newBoard, "CoinItem", ShopSettingData::Instance->CoinItems, [&](Node& place, const auto& row) {
            FindComponent<Text>(&place, "Count")->SetValue(NumberEffect::ToText(row.coinCount));
            FindComponent<Text>(&place, "DiamondCount")->SetValue(NumberEffect::ToText(row.diamondCount));
            addClick(FindComponent<Button>(&place, "BuyBtn"), [&place, &row] { Buy(place, row); });
        });
}

void UIShopView::CoinGroup::Buy(const Node& place, const ShopSettingData::CoinItem& row)
{
    LocalUser& user = LocalUser::Current();
    if (!user.UseDiamond(row.diamondCount, "Shop_BuyCoin"))
        return UIGameTips::ShowLocalizationTips("UIShopView_NoDiamondTip");
    user.AddCoin(row.coinCount, fmt::format("Shop_Coin{}", row.coinCount), false);
    user.SaveUserData();
    UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
        place.FindDeep("Icon"), MergeReward::RewardType::Coin, row.coinCount);
    GameAudioManager::PlaySound("sound_buy");
}
