/*
 * Shows one package of the settings in a row and sells it. SetShopItem can give the row another
 * package at any time: it redraws icon, tag, goods, title and price. A change of language writes
 * the title again, and Refresh the price. After a purchase ShowBought opens the rewards and sends
 * the message that refreshes the shop.
 */
#include "shop/shop_view/PackageItem.h"

#include "economy/GameRewardManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/MessageCenter.h"
#include "shell/MessageName.h"
#include "shop/ShopManager.h"
#include "shop/shop_view/Goods.h"

#include <fmt/format.h>

using AppExtensions::FindComponent;

UIShopView::PackageItem::PackageItem(Node* newRow, const Package& newPackage, const AddClick& addClick)
    : row(newRow)
{
    SetShopItem(newPackage);
    // The click and the listener both keep this address, so the object must stay where it is while
    // they can be called.
    addClick(FindComponent<Button>(row, "BuyBtn"), [this] { Buy(); });
    MessageCenter::AddListener(MessageName::ON_LANGUAGE_CHANGE, Action(this, &PackageItem::ShowTitle));
}

UIShopView::PackageItem::~PackageItem()
{
    // Must name the same object and method as the constructor did, or the listener would outlive
    // the row.
    MessageCenter::RemoveListener(MessageName::ON_LANGUAGE_CHANGE, Action(this, &PackageItem::ShowTitle));
}

void UIShopView::PackageItem::SetShopItem(const Package& newPackage)
{
    package = &newPackage;
    using enum ShopSettingData::PackageTitleColor;
    AppExtensions::SetSprite(
        FindComponent<Image>(row, "TitleBg"), package->titleColor == blue ? "s_tag_blue" : "s_tag_pink");
    // The enum counts from 0 and the pictures from 1: value 0 gives s_box_lv1.
    AppExtensions::SetSprite(FindComponent<Image>(row, "PackageIcon"),
        fmt::format("s_box_lv{}", static_cast<int>(package->packageIcon) + 1));
    // 0 means no tag and hides the node; 2 shows s_sign2.
    const int tag = static_cast<int>(package->tagType);
    row->FindDeep("Tag")->SetActive(tag != 0);
    if (tag != 0)
        AppExtensions::SetSprite(FindComponent<Image>(row, "Tag"), fmt::format("s_sign{}", tag));
    ShowGoods(*row, package->contents.mergeRewards);
    ShowTitle();
    Refresh();
}

void UIShopView::PackageItem::ShowTitle()
{
    FindComponent<Text>(row, "Title")->SetValue(package->GetItemName());
}

void UIShopView::PackageItem::Refresh()
{
    ShowPrice(*row, package->purchaseCode);
}

void UIShopView::PackageItem::Buy() const
{
    // The callback captures nothing, so it doesn't matter whether the row still exists when the
    // purchase ends.
    ShopManager::BuyItem(*package, "Shop_Package" + package->localizationKey, [] {
        ShowBought();
        GameAudioManager::PlaySound("sound_buy");
    });
}

void UIShopView::PackageItem::ShowBought(WindowMode mode)
{
    GameRewardManager::Instance()->NeedPlayFlyEffect(false).Show(mode);
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
}
