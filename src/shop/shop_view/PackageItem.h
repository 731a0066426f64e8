#pragma once

#include "shop/ShopSettingData.h"
#include "shop/UIShopView.h"

// A package: several things for money.
class UIShopView::PackageItem {
public:
    using Package = ShopSettingData::PackageItem;

    PackageItem(Node* newRow, const Package& newPackage, const AddClick& addClick);

    const Package& Shown() const { return *package; }
    void SetShopItem(const Package& newPackage);
    void Hide() { row->SetActive(false); }
    Node* Row() const { return row; }

private:
    Ref<Node> row;
    const Package* package;
};
